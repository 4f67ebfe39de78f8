import { inject, Injectable } from '@angular/core';
import { settings } from '../../../../settings';
import { dollars } from '../../../platform/cart/money';
import { isUnaskedWallet, PaymentMethod } from '../../../platform/records/payment_method';
import { Refusal } from '../../../common/api/refusal';
import { CustomerManager } from '../../../common/customer/customer_manager';
import { addedMethod } from '../../../common/customer/payment_methods';
import { type PriceRow } from '../../../common/ordering/choose/order_choices';
import { totalIn } from '../../../common/ordering/price/price_rows';
import { PaymentService } from '../../../common/payments/payment_service';
import { ANALYTICS_DISPATCHER } from '../../../common/services/page_services';
import { PHONE } from '../../bridge/phone';
import { AppShell } from '../../shell/app_shell';

/**
 * Apple Pay in the phone app. The shopper chooses it among his cards; the phone asks for his consent when he places the order.
 * What he has agreed to is saved as a card, and that card pays.
 */
@Injectable({ providedIn: 'root' })
export class ApplePay {
  private readonly analytics = inject(ANALYTICS_DISPATCHER);
  private readonly customers = inject(CustomerManager);
  private readonly payments = inject(PaymentService);
  private readonly phone = inject(PHONE);
  private readonly shell = inject(AppShell);

  readonly isOffered = Boolean(this.phone.info?.platform === 'iOS' && this.phone.applePay && settings.phoneAppApplePayMerchant);

  /** Stands among the cards until the shopper has agreed. */
  choice(): PaymentMethod {
    return PaymentMethod.createApplePay(this.customers.customer);
  }

  isToBeAsked(card: PaymentMethod | undefined): boolean {
    return !!card && isUnaskedWallet(card);
  }

  /** Fails with a text for the shopper, also when he closes the phone's sheet. */
  async ask(total: PriceRow): Promise<PaymentMethod> {
    const nonce = await this.nonceFor(total);
    const before = this.customers.customer.creditCards;
    const methods = await this.payments
      .addCreditCard({ paymentGateway: 'braintree', paymentMethodNonce: nonce })
      .then(undefined, (reason: unknown) => this.fail(`We couldn't complete the apple pay payment: ${new Refusal(reason).text}`));
    const card = addedMethod(before, methods) ?? methods.find(({ isApplePay }) => isApplePay);
    if (!card) return this.fail(NOT_COMPLETED);
    this.analytics.trackEvent('Customer', 'tokenizeApplePay', String(this.customers.customer.id));
    return card;
  }

  private async nonceFor(total: PriceRow): Promise<string> {
    const [amount, clientToken] = [totalIn([total]), this.customers.customer.client_token];
    if (!amount || !clientToken) return this.fail('This device cannot make apple pay payments.');
    try {
      return await this.phone.applePay!.pay({
        clientToken,
        merchantId: settings.phoneAppApplePayMerchant,
        receiver: this.shell.merchant()?.name ?? settings.phoneAppMerchantName,
        item: total.title,
        amount: dollars(amount).toFixed(2),
        currency: 'USD',
        country: 'US',
      });
    } catch (error) {
      console.error('Error getting nonce from braintree', error);
      return this.fail(NOT_COMPLETED);
    }
  }

  private fail(text: string): never {
    this.analytics.trackEvent('Payment', 'error', text);
    throw text;
  }
}

const NOT_COMPLETED = 'Unable to complete the transaction using apple pay. Try to use a regular credit card instead.';
