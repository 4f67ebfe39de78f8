import { Component, computed, effect, inject, input, linkedSignal, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { mdiCheckCircleOutline } from '@mdi/js';
import { type PaymentMethod } from '../../platform/records/payment_method';
import { type Id } from '../../platform/records/product_records';
import { Refusal } from '../api/refusal';
import { followedCustomer } from '../customer/followed_customer';
import { Session } from '../customer/session';
import { ModalService } from '../dialogs/modal_service';
import { shortId } from '../filters/text_filters';
import { LoadFailed } from '../loading/load_failed';
import { loaded } from '../loading/loaded';
import { MerchantService } from '../merchants/merchant_service';
import { buyAsShown } from '../ordering/buy_as_shown';
import { FREE_OF_CHARGE } from '../ordering/order_choices';
import { PlacingNote } from '../ordering/placing_note';
import { OrderTotals } from '../ordering/order_totals';
import { SavedPaymentMethods } from '../payments/saved/saved_payment_methods';
import { Icon } from '../ui/icon/icon';
import { type ItemOrder, ItemOrders, type OrderItem, type PaymentDetails } from './item_orders';
import { CardSummary, ItemPrices } from './past_item_order';

const MOST = 25;

/** Single items, what they come to, and the card that pays for them. Its answer is the placed order. */
@Component({
  selector: 'ov-item-checkout',
  imports: [CardSummary, Icon, ItemPrices, LoadFailed, MatButton, MatProgressSpinner, PlacingNote],
  templateUrl: './item_checkout.html',
  styleUrl: './item_checkout.css',
})
export class ItemCheckout {
  private readonly merchants = inject(MerchantService);
  private readonly modals = inject(ModalService);
  private readonly orders = inject(ItemOrders);
  private readonly session = inject(Session);

  readonly merchantId = input.required<Id>();
  readonly items = input.required<readonly OrderItem[]>();
  readonly closed = output<ItemOrder | undefined>();

  protected readonly icons = { mdiCheckCircleOutline };
  protected readonly shortId = shortId;
  protected readonly chosen = linkedSignal(() => this.items().map(item => ({ ...item })));
  protected readonly quantities = computed(() => Array.from({ length: this.items()[0]?.item_type === 'gift_card' ? 1 : MOST }, (_, index) => index + 1));
  private readonly shownSince = linkedSignal({ source: this.chosen, computation: () => Date.now() });

  protected readonly store = loaded({ for: () => this.merchantId(), ask: id => this.merchants.getSlimMerchant(id) });
  protected readonly customer = followedCustomer();
  private readonly picked = signal<PaymentMethod | undefined>(undefined);
  protected readonly isFree = computed(() => this.items().every(({ isFree }) => isFree));
  /** One that has been removed since pays for nothing. */
  protected readonly card = computed(() => {
    const cards = this.saved.list() ?? [];
    return cards.find(({ token }) => token === this.picked()?.token) ?? cards.find(({ isDefault }) => isDefault);
  });

  protected readonly totals = new OrderTotals(
    computed(() => JSON.stringify([this.customer().id, this.chosen()])),
    () => this.orders.preview(this.merchantId(), this.chosen()),
    0,
  );
  /** Those of fewer tickets stay until the new ones are there, or can't be had. */
  protected readonly prices = linkedSignal<ReturnType<OrderTotals['outcome']>, PaymentDetails | undefined>({
    source: this.totals.outcome,
    computation: (outcome, earlier) => (outcome ? this.totals.answer()?.payment_details : earlier?.value),
  });
  /** The server says in words what it doesn't sell, such as more tickets than are left. */
  protected readonly priceProblem = computed(() => {
    const outcome = this.totals.outcome();
    return outcome && 'failure' in outcome && typeof outcome.failure === 'string' ? outcome.failure : 'The prices could not be loaded.';
  });

  /** Who has just signed in may be known before the cards are. */
  protected readonly saved = new SavedPaymentMethods();
  protected readonly isLoadingCards = computed(() => this.saved.answer.state() === 'loading');

  protected readonly isPlacing = signal(false);
  protected readonly failure = signal<string | undefined>(undefined);
  protected readonly placed = signal<ItemOrder | undefined>(undefined);

  constructor() {
    // From now on, and not from the press: meanwhile another tab may sell the same.
    effect(() => void this.shownSince());
  }

  protected changeQuantity(index: number, quantity: string): void {
    this.chosen.update(items => items.map((item, place) => (place === index ? { ...item, item_quantity: Number(quantity) } : item)));
  }

  protected async chooseCard(): Promise<void> {
    if (!this.customer().isLoggedIn || this.isPlacing()) return;
    const { CustomerCreditCards } = await import('../payments/saved/customer_credit_cards');
    const chosen = await this.modals.showModal(CustomerCreditCards, {
      title: 'Payment',
      viewId: 'Payments_CreditCards',
      isOnTop: true,
      inputs: { shouldShowSelect: true, chosenToken: this.card()?.token, merchant: { id: this.merchantId() } },
    });
    if (typeof chosen === 'object') this.picked.set(chosen);
  }

  protected async place(): Promise<void> {
    const { token } = this.isFree() ? FREE_OF_CHARGE : (this.card() ?? {});
    if (!token || this.isPlacing()) return;
    this.failure.set(undefined);
    this.isPlacing.set(true);
    const { totals, session } = this;
    const order = this.orders.order(this.merchantId(), token, this.chosen(), this.shownSince());
    try {
      const placed = await buyAsShown({ totals, session, order: () => order });
      if (placed) this.placed.set((placed.answer as ItemOrder | undefined) ?? { id: placed.id });
    } catch (reason) {
      this.failure.set(new Refusal(reason).text);
    } finally {
      this.isPlacing.set(false);
    }
  }
}
