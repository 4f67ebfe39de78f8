import { computed, inject, signal } from '@angular/core';
import { type PaymentMethod } from '../../../platform/records/payment_method';
import { type Chosen } from '../../../common/ordering/choose/chosen';
import { paymentOf } from '../../../common/ordering/place/order_body';
import { type PriceRow } from '../../../common/ordering/choose/order_choices';
import { type Slip } from '../../../common/ordering/place/slip';
import { type CartRequest } from '../../../common/ordering/place/sold_cart';
import { SavedPaymentMethods } from '../../../common/payments/saved/saved_payment_methods';
import { cardText } from '../../confirmation/order_facts';
import { ApplePay } from './apple_pay';

/** What pays the app's order. Needs an injection context. */
export class PayingCard {
  private readonly applePay = inject(ApplePay);
  readonly saved: SavedPaymentMethods;
  /** What has come of the phone's sheet pays the order that it has shown, and no other. */
  private readonly agreed = signal<PaymentMethod | undefined>(undefined);

  readonly card = computed(() => {
    const { credit_card } = this.chosen.all();
    const picked = credit_card && 'isPaymentMethod' in credit_card ? credit_card : undefined;
    const card = this.applePay.isToBeAsked(picked) ? picked : this.saved.forOrder(picked);
    return this.agreed() ?? (card?.isApplePay && this.applePay.isOffered ? this.applePay.choice() : card);
  });

  constructor(
    private readonly chosen: Chosen,
    isOnShow: () => boolean,
  ) {
    this.saved = new SavedPaymentMethods({ isOnShow });
  }

  async askForConsent(slip: Slip<CartRequest>, total: PriceRow): Promise<Slip<CartRequest>> {
    // Store credit may cover all.
    if (slip.total === 0 || !this.applePay.isToBeAsked(this.card())) return slip;
    const card = await this.applePay.ask(total);
    this.agreed.set(card);
    const { customer, order } = slip.request;
    const request = { customer: { ...customer, payment_method: paymentOf({ credit_card: card }) }, order };
    return { ...slip, request, receipt: { ...slip.receipt, payment: cardText(card) } };
  }

  forgetConsent(): void {
    this.agreed.set(undefined);
  }
}
