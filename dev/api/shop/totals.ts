/** What an order comes to: discounts first, then tax on what is left, then fees, tip and store credit. */
import { Refusal } from '../call.ts';
import { type Customer } from '../data/customers.ts';
import { MERCHANTS, type Merchant } from '../data/merchants.ts';
import { flag, number, text, type Fields } from '../fields.ts';
import { priceCart, readCart, sum, type PricedLine } from './cart.ts';
import { cents, dollars, share, type Cents } from './money.ts';
import { type Shop } from './shop.ts';
import { salesTax, waysTo } from './ways_of_delivery.ts';

const DELIVERY_FEE: Cents = 750;
const FREE_DELIVERY_FROM: Cents = 10_000;
/** Less than any bottle of wine, so that whoever tries the shop may have a single one brought. */
export const DELIVERY_MINIMUM: Cents = 1000;

export const SHIPPING_OPTIONS = [
  { code: 'ground', pretty_name: 'Ground, 3 to 5 days', amount: 14.95 },
  { code: 'two_day', pretty_name: 'Two days', amount: 29.95 },
];

const COUPONS: Record<string, { minimum: Cents; discount: (subtotal: Cents) => Cents }> = {
  WELCOME10: { minimum: 5000, discount: () => 1000 },
  // The one that shoppers send their friends.
  'ADA-10': { minimum: 0, discount: () => 1000 },
  CHEERS5: { minimum: 0, discount: subtotal => share(subtotal, 5000) },
};

export interface Totals {
  merchant: Merchant;
  offerType: string;
  lines: PricedLine[];
  subtotal: Cents;
  originalSubtotal: Cents;
  discount: Cents;
  tax: Cents;
  deliveryFee: Cents;
  shippingOption: (typeof SHIPPING_OPTIONS)[number] | undefined;
  tip: Cents;
  storeCredit: Cents;
  total: Cents;
}

export function totalsOf(shop: Shop, order: Fields, address: Fields, buyer: Customer | undefined): Totals {
  const lines = priceCart(shop, readCart(order['products']));
  const merchant = MERCHANTS.find(entry => String(entry.id) === lines[0]?.offer.merchantId);
  if (!merchant) throw new Refusal('invalidParameter', 'Your cart is empty.');

  const offerType = text(order['offer_type']);
  const subtotal = sum(lines, 'total');
  const state = offerType === 'pick_up' || !text(address['state']) ? merchant.address.state : text(address['state']);
  if (offerType === 'delivery') checkDelivery(merchant, subtotal, state);
  if (offerType === 'shipping' && !waysTo(merchant, { state }).shipping) throw new Refusal('noDelivery', `We can't ship to ${state}.`);

  const discount = couponDiscount(text(order['coupon']), subtotal);
  const giftCards = sum(
    lines.filter(line => line.offer.drink.kind === 'gift_card'),
    'total',
  );
  const tax = offerType === 'purchase_order' ? 0 : share(Math.max(subtotal - giftCards - discount, 0), salesTax(state));
  const deliveryFee = offerType === 'delivery' && order['add_delivery_fee'] !== false && order['add_delivery_fee'] !== 'false' ? deliveryFeeFor(subtotal) : 0;
  const shippingOption =
    offerType === 'shipping' ? (SHIPPING_OPTIONS.find(option => option.code === text(order['shipping_option'])) ?? SHIPPING_OPTIONS[0]) : undefined;
  const tip = offerType === 'shipping' ? 0 : Math.max(cents(number(order['tip'])), 0);
  const due = subtotal - discount + tax + deliveryFee + cents(shippingOption?.amount ?? 0) + tip;
  const storeCredit = flag(order['store_credit']) ? Math.min(cents(buyer?.store_credit ?? 0), due) : 0;
  return {
    merchant,
    offerType,
    lines,
    subtotal,
    originalSubtotal: sum(lines, 'originalTotal'),
    discount,
    tax,
    deliveryFee,
    shippingOption,
    tip,
    storeCredit,
    total: due - storeCredit,
  };
}

export const deliveryFeeFor = (subtotal: Cents): Cents => (subtotal < FREE_DELIVERY_FROM ? DELIVERY_FEE : 0);

function checkDelivery(merchant: Merchant, subtotal: Cents, state: string): void {
  if (!merchant.delivery) throw new Refusal('noDelivery', `${merchant.name} does not deliver. Please choose pick up or another store.`);
  if (state !== merchant.address.state) {
    const others = waysTo(merchant, { state }).shipping ? 'shipping or pick up' : 'pick up';
    throw new Refusal('noDelivery', `${merchant.name} does not deliver to this address. Please choose ${others}.`);
  }
  if (subtotal < DELIVERY_MINIMUM)
    throw new Refusal('deliveryMinimumNotReached', `Delivery starts at ${money(DELIVERY_MINIMUM)}. Add ${money(DELIVERY_MINIMUM - subtotal)} more.`);
}

function couponDiscount(code: string, subtotal: Cents): Cents {
  if (code === '') return 0;
  const coupon = Object.hasOwn(COUPONS, code.toUpperCase()) ? COUPONS[code.toUpperCase()] : undefined;
  if (!coupon) throw new Refusal('invalidParameter', `We don't know the coupon ${code}.`);
  if (subtotal < coupon.minimum) {
    throw new Refusal('couponMinimumNotReached', 'The coupon needs a larger order.', [`Add ${money(coupon.minimum - subtotal)} more to use this coupon.`]);
  }
  return Math.min(coupon.discount(subtotal), subtotal);
}

/** The answer to a question for the total. */
export function totalsRecord(totals: Totals) {
  return {
    tax: dollars(totals.tax),
    discount: dollars(totals.discount),
    discounted_subtotal_amount: dollars(totals.subtotal - totals.discount),
    store_credit_used: dollars(totals.storeCredit),
    delivery_fee: {
      amount: dollars(totals.deliveryFee),
      reason: totals.deliveryFee > 0 ? `Delivery is free from ${money(FREE_DELIVERY_FROM)}` : null,
      prevent_sale: false,
      force_delivery_fee: false,
    },
    shipping_options: totals.shippingOption && SHIPPING_OPTIONS,
    shipping_option: totals.shippingOption,
    price_descriptors: priceRows(totals),
  };
}

export function priceRows({ subtotal, discount, tax, deliveryFee, shippingOption, tip, storeCredit, total }: Totals) {
  const rows: [key: string, title: string, amount: Cents, isAlwaysShown?: boolean][] = [
    ['subtotal_amount', 'Subtotal', subtotal, true],
    ['coupon_discount_amount', 'Coupon', -discount],
    ['delivery_fee_amount', 'Delivery', deliveryFee],
    ['shipping_amount', 'Shipping', cents(shippingOption?.amount ?? 0)],
    ['tax_amount', 'Tax', tax, true],
    ['tip_amount', 'Tip', tip],
    ['store_credit_used', 'Store credit', -storeCredit],
    ['total_amount', 'Total', total, true],
  ];
  return rows.filter(([, , amount, isAlwaysShown]) => isAlwaysShown || amount !== 0).map(([key, title, amount]) => ({ key, title, value: money(amount) }));
}

export function money(amount: Cents): string {
  return `${amount < 0 ? '-' : ''}$${dollars(Math.abs(amount)).toLocaleString('en-US', { minimumFractionDigits: 2, maximumFractionDigits: 2 })}`;
}
