import { computed, inject } from '@angular/core';
import { type PaymentMethod } from '../../../platform/records/payment_method';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { loaded } from '../../loading/loaded';
import { CustomerManager } from '../../customer/customer_manager';

/**
 * The customer's saved ways to pay whoever sells on the screen. Those for the site's own store come with the customer, unless that
 * failed; those for another one are asked for by whoever shows them.
 */
export class SavedPaymentMethods {
  private readonly customers = inject(CustomerManager);

  private readonly config = inject(ElementsConfigManager);

  readonly list = computed(() => {
    const { creditCards, cardsElsewhere } = this.customers.customer;
    const { otherReceiver } = this.config;
    return otherReceiver ? cardsElsewhere?.[otherReceiver] : creditCards;
  });
  readonly answer = loaded({
    for: () => (this.list() || this.customers.customer.id === undefined ? undefined : [this.customers.customer.id, this.config.otherReceiver]),
    ask: () => this.customers.loadPaymentMethods(),
  });

  /**
   * What the shopper has picked pays, or else his default method, which may be another one by now. Nothing does once the picked one
   * is removed, or another store sells: then he is asked again.
   */
  forOrder(picked: PaymentMethod | undefined): PaymentMethod | undefined {
    const methods = this.list() ?? [];
    const same = methods.find(method => picked && method.isSame(picked));
    return same ?? (picked && !picked.isDefault ? undefined : methods.find(({ isDefault }) => isDefault));
  }
}
