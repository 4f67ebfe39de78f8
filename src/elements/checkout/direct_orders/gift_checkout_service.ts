import { computed } from '@angular/core';
import { sameId } from '../../../platform/records/same_id';
import { giftCards } from '../../../platform/client/calls/gift_card_calls';
import { type OrderItem } from '../../../platform/client/calls/item_order_calls';
import { usualReference, wishMark } from '../../../common/ordering/item_trail';
import { EGiftCard } from '../items/egift_card';
import { isEmailAddress } from '../../../common/forms/email_address';
import { NothingToBuy } from '../nothing_to_buy';
import { paymentMethodStep } from '../payments/payment_method_step';
import { checkoutStep, type CheckoutSection } from '../step';
import { giftStep } from '../steps/gift/gift_step';
import { type Sale } from '../../../common/ordering/sale';
import { type OrderLookup } from '../../../common/ordering/order_lookup';
import { DirectOrderCheckoutService } from './direct_order_checkout_service';
import { PriceRangeComponent } from './price_range';

/** An eGift card, for the buyer or for somebody else. */
export class GiftCheckoutService extends DirectOrderCheckoutService<EGiftCard> {
  protected override readonly kept = ['gift_data', 'gift_price'] as const;
  private readonly priceStep = checkoutStep('gift_card_price', PriceRangeComponent, {
    minPrice: computed(() => Number(this.order()?.min_price)),
    maxPrice: computed(() => Number(this.order()?.max_price)),
    priceSelected: gift_price => this.onCheckoutDataChange({ gift_price }),
  });
  private readonly giftStep = giftStep(this, 'Are you purchasing a gift to someone?', 'email');
  private readonly paymentMethodStep = paymentMethodStep(this);

  protected override sections(): readonly CheckoutSection[] {
    const card = this.order();
    if (!card) return [];
    return [{ section: 'Order Info', steps: [...(card.isPriceRange() ? [this.priceStep] : []), this.giftStep, this.paymentMethodStep] }];
  }

  protected override async loadItems(): Promise<void> {
    const { gift_cards } = await giftCards(this.api).getGiftCards(this.purchase.merchantId);
    const record = gift_cards.find(({ id }) => sameId(id, this.purchase.contextId));
    if (!record) throw new NothingToBuy('No eGift card with that id');
    this.takeItems(new EGiftCard(record));
  }

  override getErrorText(): string {
    return '<p>eGift card does not exist</p>';
  }

  override boughtLines(): readonly string[] {
    const card = this.order();
    if (!card) return [];
    return [card.isPriceRange() ? `$${this.checkoutData().gift_price} eGift Card` : card.name];
  }

  protected override orderItem(card: EGiftCard): OrderItem {
    const { gift_data, gift_price } = this.checkoutData();
    const { name, email, note }: { name?: string; email?: string; note?: string } = gift_data?.is_a_gift ? gift_data : this.customer();
    return {
      item_type: 'gift_card',
      item_id: card.id,
      item_quantity: 1,
      item_metadata: { to: name, email, note },
      ...(card.isPriceRange() && { item_price: gift_price || card.min_price }),
    };
  }

  protected override orderContent(): string {
    const card = this.order();
    return `gift card ${card?.id} ${card && wishMark([this.orderItem(card)])}`;
  }

  protected override readonly mayHideOrders = true;

  /** The history doesn't tell for whom a card is. But nobody buys another one before this one is settled. */
  protected override lookup(): OrderLookup | undefined {
    const card = this.order();
    return card && { of: 'items', reference: usualReference({ item_type: 'gift_card', item_id: card.id, item_quantity: 1 }), isForSomebody: true };
  }

  override shouldEnablePlaceOrder(): boolean {
    const hasPrice = !this.order()?.isPriceRange() || Boolean(this.checkoutData().gift_price);
    return hasPrice && super.shouldEnablePlaceOrder();
  }

  /** Nobody gets a card that was sent to no address. */
  protected override request() {
    const { gift_data } = this.checkoutData();
    if (gift_data?.is_a_gift && !gift_data.name) throw 'Gift name is missing';
    if (gift_data?.is_a_gift && !isEmailAddress(gift_data.email)) throw 'Please enter the gift recipient email address';
    return super.request();
  }

  protected override trackBeginCheckout({ id, price, min_price }: EGiftCard): void {
    this.analytics.beginGiftCardCheckout({ id, price: price ?? min_price });
  }

  protected override sale(): Sale {
    return { of: 'gift_card' };
  }
}
