/** The order of a `Cart` as the phone app, the framed cart and merchants' scripts send it. The elements' checkout has `order_body.ts`. */
import type { Maybe, OrderedProduct, OfferType } from '../client/records';
import { pageGlobal } from '../runtime/page_global';
import type { CartLines, Moment, TimeChoice } from './cart_lines';
import type { ProductRecord } from '../records/product_records';
import { selectedModifiers } from './product_key';

/** What becomes of the cart's lines and choices when it is ordered. */
export interface CartOrder {
  offer_type: OfferType;
  tip: number;
  coupon: string;
  add_delivery_fee: boolean;
  products: { product: OrderedProduct }[];
  is_a_gift: boolean;
  delivery_window?: TimeChoice;
  pickup_window?: TimeChoice;
  pickup_day?: Moment;
  gift_note?: Maybe<string>;
  gift_phone_number?: Maybe<string>;
  gift_name?: Maybe<string>;
  order_note?: string;
  attach_note?: boolean;
  gift_card_data?: CartLines['giftCardData'];
  store_credit?: true;
  shipping_option?: string;
  order_options?: unknown;
  payment_receiver?: string;
}

/** Chosen in the checkout, beside what the cart holds. */
export interface OrderChoices {
  useStoreCredit?: boolean;
  shippingOption?: string;
  orderOptions?: unknown;
  /** A purchase order, paid to the owner of the merchant's stock. */
  isPortfolioMode?: boolean;
}

/** The time is longer than an hour: a window that starts on the hour still counts as now while the shopper reads the page. */
const FOR_NOW_MS = 3_700_000;

export function isSameDay(one: Moment, other: Moment): boolean {
  return new Date(one).toDateString() === new Date(other).toDateString();
}

export function isForNow(cart: CartLines): boolean {
  const { start } = cart.pickupWindow;
  if (cart.isPickup()) return start != null && new Date(start).getTime() - Date.now() < FOR_NOW_MS;
  return cart.isDelivery() && cart.deliveryWindow.start === 'Now';
}

/** What every order says of a product. */
export function orderedLine({ id, option, merchant_id, price, quantity }: ProductRecord): { product: OrderedProduct } {
  return { product: { product_id: id, option_id: option?.option_id, merchant_id, price, quantity, product_modifiers: selectedModifiers(option) } };
}

export function orderOf(cart: CartLines, isPortfolioMode = false): CartOrder {
  return {
    offer_type: isPortfolioMode ? 'purchase_order' : cart.offer_type,
    tip: cart.order.tip,
    coupon: cart.promo_code,
    add_delivery_fee: cart.add_delivery_fee,
    products: cart.getProductsList().map(orderedLine),
    is_a_gift: cart.is_a_gift,
    ...(!isForNow(cart) && windowOf(cart)),
    ...(cart.is_a_gift && { gift_note: cart.gift_note, gift_phone_number: cart.gift_phone_number, gift_name: cart.gift_name }),
    ...(cart.order_note && { order_note: cart.order_note, attach_note: cart.attach_note }),
    ...(cart.hasGiftCards() && { gift_card_data: cart.giftCardData }),
  };
}

function windowOf(cart: CartLines): Partial<CartOrder> {
  const { deliveryWindow, pickupWindow } = cart;
  if (cart.isDelivery() && deliveryWindow.start && deliveryWindow.end) return { delivery_window: deliveryWindow };
  if (cart.isPickup() && pickupWindow.start) return { pickup_window: pickupWindow, pickup_day: pickupWindow.start };
  return {};
}

export function orderWithChoices(cart: CartLines, { useStoreCredit, shippingOption, orderOptions, isPortfolioMode }: OrderChoices): CartOrder {
  return {
    ...orderOf(cart, isPortfolioMode),
    ...(useStoreCredit && { store_credit: true }),
    ...(shippingOption && { shipping_option: shippingOption }),
    ...(orderOptions != null && { order_options: orderOptions }),
    ...(isPortfolioMode && { payment_receiver: inventoryOwner() }),
  };
}

/** "<id>_<type>"; nothing on a page whose merchant owns its stock. */
function inventoryOwner(): string | undefined {
  const configuration = pageGlobal<{ merchantConfigs?: { merchant?: { inventory_owner?: { id: unknown; type: string } } }[] }>('ovGlobalConfig');
  const owner = configuration?.merchantConfigs?.[0]?.merchant?.inventory_owner;
  return owner && `${owner.id}_${owner.type}`;
}
