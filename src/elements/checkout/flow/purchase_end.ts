import { computed, DestroyRef, inject, linkedSignal, signal } from '@angular/core';
import { allReported } from '../../../platform/analytics/analytics_dispatcher';
import { type Id } from '../../../platform/records/product_records';
import { followedCustomer } from '../../../common/customer/followed_customer';
import { shortId } from '../../../common/filters/text_filters';
import { Host } from '../../../common/host/host';
import { Messages } from '../../../common/host/messages';
import { noteThanks } from '../../../common/ordering/look_for/sent_order_note';
import { type PlacedOnce } from '../../../common/ordering/look_for/order_trail';
import { type Receipt } from '../../../common/ordering/look_for/receipt';
import { type CheckoutService } from '../checkout_service';

/** A purchase from the press of the button to the thanks, wherever the shopper reads them. Needs an injection context. */
export class PurchaseEnd {
  private readonly destroyRef = inject(DestroyRef);
  private readonly messages = inject(Messages);
  private readonly place = inject(Host);
  private readonly customer = followedCustomer();
  readonly buyerId = computed(() => (this.customer().isLoggedIn ? this.customer().id : undefined));

  readonly isProcessing = signal(false);
  /** Of the placed order. Whoever signs in next has bought nothing. */
  readonly orderId = linkedSignal<Id | undefined, Id | undefined>({ source: this.buyerId, computation: () => undefined });
  readonly receipt = signal<Receipt | undefined>(undefined);

  constructor(private readonly checkout: () => CheckoutService) {}

  /** Nobody presses while an order is on its way, or being looked for. */
  async finishWith(place: () => Promise<PlacedOnce | undefined>): Promise<void> {
    if (this.isProcessing()) return;
    this.isProcessing.set(true);
    const placed = await place();
    if (placed) this.finish(placed);
    else this.isProcessing.set(false);
  }

  /** The button stays busy: this purchase is over. */
  private finish({ id, receipt }: PlacedOnce): void {
    const { kind, purchase } = this.checkout();
    kind.wares.leave?.();
    if (this.destroyRef.destroyed) {
      noteThanks(id);
      return void this.messages.show(`Thank you! We've received your order #${shortId(id)}.`, { isSticky: true });
    }
    if (purchase.context !== 'products') {
      noteThanks(id, () => this.orderId() === id && !this.destroyRef.destroyed);
      this.isProcessing.set(false);
      this.receipt.set(receipt);
      return this.orderId.set(id);
    }
    // "Back" may bring this page as it is left, with a purchase that is over.
    window.addEventListener('pageshow', () => window.location.reload(), { once: true });
    void allReported().then(() => this.place.go({ to: 'placed-order', orderId: id }));
  }
}
