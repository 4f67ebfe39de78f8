import { Component, inject, input } from '@angular/core';
import { type PaymentMethod } from '../../platform/records/payment_method';
import { CustomerCreditCards } from '../../common/payments/saved/customer_credit_cards';
import { ChoicePage } from './choice_page';
import { ApplePay } from './payment/apple_pay';

/** The customer's cards. What is chosen there pays the order in progress. */
@Component({
  selector: 'ov-card-page',
  imports: [CustomerCreditCards],
  template: `
    <ov-customer-credit-cards
      [shouldShowSelect]="isChoice"
      [allowApplePay]="applePay.isOffered"
      [chosenToken]="chosenToken()"
      [merchant]="shell.merchant()"
      (closed)="pick($event)"
    />
  `,
  styleUrl: './choice_page.css',
})
export class CardPage extends ChoicePage {
  protected readonly applePay = inject(ApplePay);

  /** The token of the card that pays until another is chosen. */
  readonly chosenToken = input<string>();

  protected pick(chosen: PaymentMethod | 'applePay' | undefined): void {
    if (this.isChoice && chosen) this.shell.chosen.choose({ credit_card: chosen === 'applePay' ? this.applePay.choice() : chosen });
    this.close();
  }
}
