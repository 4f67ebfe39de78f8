/**
 * What Safari has built in and no other browser. A page that loads this script first takes any browser for a Safari
 * whose owner pays with Apple Pay.
 */
import { chooseCard } from './choose_card.ts';

type Handler<Event> = ((event: Event) => void) | null;

class StandInApplePaySession {
  static readonly STATUS_SUCCESS = 0;
  static readonly STATUS_FAILURE = 1;
  static canMakePayments = () => true;
  static supportsVersion = (version: number) => version <= 3;

  onvalidatemerchant: Handler<{ validationURL: string }> = null;
  onpaymentauthorized: Handler<{ payment: { token: { paymentData: string } } }> = null;
  oncancel: Handler<object> = null;
  #isOpen = false;
  readonly #total: string;

  constructor(_version: number, { total }: { total: { amount: string } }) {
    if (!/^\d+(\.\d\d?)?$/.test(total.amount)) throw new TypeError(`"${total.amount}" is not a valid amount.`);
    this.#total = total.amount;
  }

  begin(): void {
    this.#isOpen = true;
    void chooseCard('Apple Pay', this.#total).then(paymentData => {
      if (!this.#isOpen) return;
      if (paymentData) this.onpaymentauthorized?.({ payment: { token: { paymentData } } });
      else this.oncancel?.({});
    });
    queueMicrotask(() => this.onvalidatemerchant?.({ validationURL: 'https://apple-pay-gateway.example/paymentSession' }));
  }

  completeMerchantValidation(): void {
    // The sheet stands open already.
  }

  completePayment(): void {
    this.#isOpen = false;
  }

  abort(): void {
    this.#isOpen = false;
  }
}

Object.assign(window, { ApplePaySession: StandInApplePaySession });
