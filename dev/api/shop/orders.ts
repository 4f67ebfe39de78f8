import { type Address, type Card } from '../data/customers.ts';
import { CHAIN_ID, PORTFOLIO_ID, STORE_IDS } from '../data/merchants.ts';
import { itemRecord } from './cart.ts';
import { DRINKS, offersOf } from './catalogue.ts';
import { dollars } from './money.ts';
import { optionRecord } from './product_record.ts';
import { type Shop } from './shop.ts';
import { priceRows, totalsOf, type Totals } from './totals.ts';

/** An order as the history sends it, and whose it is. */
export interface Order {
  buyerId: number;
  merchantId: string;
  record: ReturnType<typeof orderRecord>;
}

const PRETTY_TYPES: Record<string, string> = { pick_up: 'Pick up', delivery: 'Delivery', shipping: 'Shipping', purchase_order: 'Purchase order' };

export interface OrderDetails {
  createdAt: Date;
  address: Address | undefined;
  card: Pick<Card, 'card_type' | 'last_4'> | undefined;
  window: unknown;
  note: string;
  gift?: { name: string; phone_number: string; note: string };
}

export function orderRecord(shop: Shop, number: number, totals: Totals, { createdAt, address, card, window, note, gift }: OrderDetails) {
  const { offerType } = totals;
  // An order's number is how its id begins: some screens are told only the id.
  const shortId = String(number).padStart(8, '0');
  return {
    id: `${shortId}-0b7c`,
    short_id: shortId,
    transaction_id: `txn-${number}`,
    type: offerType,
    pretty_type: PRETTY_TYPES[offerType] ?? offerType,
    state: 'confirmed',
    created_at: createdAt.toISOString(),
    merchant_id: totals.merchant.id,
    merchant_name: totals.merchant.name,
    subtotal_amount: dollars(totals.subtotal),
    original_subtotal_amount: dollars(totals.originalSubtotal),
    discount_amount: dollars(totals.discount),
    tax_amount: dollars(totals.tax),
    tip_amount: dollars(totals.tip),
    total_amount: dollars(totals.total),
    store_credit_earned: dollars(Math.floor(totals.subtotal / 100)),
    store_credit_used: dollars(totals.storeCredit),
    order_note: note,
    gift,
    price_descriptors: priceRows(totals),
    delivery_address: offerType === 'pick_up' ? undefined : address,
    delivery_window: window,
    payment_method: card,
    shipping_information: offerType === 'shipping' ? { tracking_numbers: [`1Z${number}0042`] } : undefined,
    single_product_orders: totals.lines.map(line => ({
      ...itemRecord(shop, line),
      option: optionRecord(shop, line.offer),
      price: dollars(line.price),
      ordering_statuses_hash: { confirmed_quantity: line.line.quantity },
    })),
  };
}

const DAY_MS = 86_400_000;

/** Who has bought before the shop opened, where, and how often. */
const EARLIER_BUYERS = [
  { buyerId: 7001, merchantIds: STORE_IDS, orders: 45 },
  { buyerId: 7501, merchantIds: [PORTFOLIO_ID], orders: 14 },
  { buyerId: 7503, merchantIds: [PORTFOLIO_ID], orders: 9 },
];

/** An order every nine days, two or three products each, some of them sold out today. */
export function earlierOrders(shop: Shop): Order[] {
  return EARLIER_BUYERS.flatMap(({ buyerId, merchantIds, orders }) =>
    Array.from({ length: orders }, (_, index) => {
      const merchantId = merchantIds[index % merchantIds.length]!;
      const products = DRINKS.filter(drink => offersOf(drink, [merchantId]).length > 0);
      const order = {
        offer_type: merchantId === PORTFOLIO_ID ? 'purchase_order' : 'pick_up',
        products: Array.from({ length: 2 + (index % 2) }, (_, line) => {
          const drink = products[(index * 5 + line * 7) % products.length]!;
          return {
            product_id: drink.id,
            option_id: offersOf(drink, [merchantId])[0]!.optionId,
            quantity: merchantId === PORTFOLIO_ID ? 12 : 1 + ((index + line) % 3),
          };
        }),
      };
      const buyer = shop.customers.find(customer => customer.id === buyerId);
      const details = {
        createdAt: new Date(Date.now() - (index * 9 + 2) * DAY_MS),
        address: buyer?.addresses[0],
        card: buyer?.cards[0],
        window: undefined,
        note: '',
      };
      return { buyerId, merchantId, record: orderRecord(shop, buyerId * 100 + orders - index, totalsOf(shop, order, {}, undefined), details) };
    }),
  );
}

/** Newest first; the chain as a whole knows the orders of its stores. */
export function ordersOf(shop: Shop, buyerId: number, merchantId: string): Order[] {
  const merchants = merchantId === CHAIN_ID ? STORE_IDS : [merchantId];
  return shop.orders
    .filter(order => order.buyerId === buyerId && merchants.includes(order.merchantId))
    .toSorted((one, other) => other.record.created_at.localeCompare(one.record.created_at));
}
