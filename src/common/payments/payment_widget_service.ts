import { inject, Injectable } from '@angular/core';
import { ElementsConfigManager } from '../../platform/configuration/elements_config_manager';
import { type PaymentMethod } from '../../platform/records/payment_method';
import { CustomerManager } from '../customer/customer_manager';
import { toPaymentMethods } from '../customer/payment_methods';
import { BaseWidgetController } from '../widget/base_widget_controller';
import { type StoredPaymentMethod } from '../../platform/client/calls/payment_method_calls';
import { type TokenizedCard } from './gateways/payment_gateway';
import { type PaymentService } from './payment_service';

/** Asks the account's frame, through the merchant's page. */
@Injectable({ providedIn: 'root' })
export class PaymentWidgetService implements Pick<PaymentService, keyof PaymentService> {
  private readonly widget = inject<BaseWidgetController<'Cart'>>(BaseWidgetController);
  private readonly config = inject(ElementsConfigManager);
  private readonly customers = inject(CustomerManager);

  addCreditCard(card: TokenizedCard) {
    return this.#methods(this.widget.makeCall('addCreditCard', card));
  }

  removeCreditCard(card: StoredPaymentMethod) {
    return this.#methods(this.widget.makeCall('removeCreditCard', { card, otherReceiver: this.config.otherReceiver }));
  }

  setDefaultCard(card: StoredPaymentMethod) {
    return this.#methods(this.widget.makeCall('setDefaultCreditCard', { card, otherReceiver: this.config.otherReceiver }));
  }

  /** A merchant's page may have its own account, which answers without them. */
  async #methods(answer: Promise<unknown>): Promise<PaymentMethod[]> {
    const methods = await answer;
    return Array.isArray(methods) ? toPaymentMethods(methods) : (this.customers.customer.creditCards ?? []);
  }
}
