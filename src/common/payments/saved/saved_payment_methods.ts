import { computed, inject } from '@angular/core';
import { type PaymentMethod } from '../../../platform/records/payment_method';
import { loaded } from '../../loading/loaded';
import { CustomerManager } from '../../customer/customer_manager';

/** The customer's saved ways to pay. They come with the customer, unless that failed; then a section that shows them asks again. */
export class SavedPaymentMethods {
  private readonly customers = inject(CustomerManager);

  readonly list = computed(() => this.customers.customer.creditCards);
  readonly answer = loaded({
    for: () => (this.list() ? undefined : this.customers.customer.id),
    ask: () => this.customers.loadPaymentMethods(),
  });

  /** What the shopper has picked pays, or else his default method. One that has been removed since pays for nothing. */
  forOrder(picked: PaymentMethod | undefined): PaymentMethod | undefined {
    const methods = this.list() ?? [];
    return methods.find(method => picked && method.isSame(picked)) ?? methods.find(({ isDefault }) => isDefault);
  }
}
