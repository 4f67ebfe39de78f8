import { Component, input, output } from '@angular/core';
import { type PaymentMethod } from '../../platform/records/payment_method';
import { type Id } from '../../platform/records/product_records';
import { NewAchFormComponent } from '../../common/payments/forms/new_ach_form';
import { type CustomerModel } from '../../common/customer/customer_model';

/** The bank account's details. */
@Component({
  selector: 'ov-ach-onboarding-bank-info',
  imports: [NewAchFormComponent],
  template: '<ov-new-ach-form [customer]="customer()" [merchant]="merchant()" (newPaymentMethodAdded)="newPaymentMethodAdded.emit($event)" />',
})
export class AchOnboardingBankInfoComponent {
  readonly customer = input<CustomerModel>();
  readonly merchant = input<{ id?: Id }>();
  /** The customer's methods with the new one, or null when the customer cancels. */
  readonly newPaymentMethodAdded = output<PaymentMethod[] | null>();
}
