/**
 * What was chosen for an order of products stays until it is placed: the address, the gift, the coupon, the day and all else
 * outlive a reload, a look around the shop and another way of getting the order. Kept for one store and one customer, for as
 * long as the tab lives:
 *
 *     const order = { merchantId, customerId };         // as soon as it is known who is there, also when that is nobody
 *     const chosen = keptChoices<OwnChoices>(order);    // {} for a new order
 *     keepChoices(order, { coupon: 'WELCOME10' });      // all others stay; undefined takes one back
 *
 * - Each front end keeps its choices under its own names, as plain data, and never what pays.
 * - Nobody erases them. What was kept before an order was placed, in whichever tab, is gone with it. Only whoever has placed
 *   it keeps nothing more after that.
 * - What somebody chose before signing in is his afterwards. The next customer finds nothing of the one before.
 * - When another store takes over the cart, `CartMove` brings them along. The front end says what that store can't do.
 */
import { tabNotes } from '../../platform/client/page_storage';
import { type Id } from '../../platform/records/product_records';
import { sameId } from '../../platform/records/same_id';
import { OrderNote, PRODUCTS_OF } from './order_note';

export interface OrderInProgress {
  readonly merchantId: Id;
  readonly customerId: Id | undefined;
}

interface Kept {
  readonly time: number;
  readonly choices: object;
}

const KEY = 'ov_choices ';
const keyOf = ({ merchantId, customerId }: OrderInProgress) => `${KEY}${merchantId} ${customerId ?? ''}`;

function keptOrders(): OrderInProgress[] {
  return tabNotes.keys().flatMap(key => {
    const [merchantId, customerId] = key.startsWith(KEY) ? key.slice(KEY.length).split(' ') : [];
    return merchantId ? { merchantId, customerId: customerId || undefined } : [];
  });
}

export function keptChoices<Choices extends object>(order: OrderInProgress): Partial<Choices> {
  if (order.customerId !== undefined) giveAllTo(order.customerId);
  return read(order);
}

export function keepChoices<Choices extends object>(order: OrderInProgress, choices: Choices & { readonly credit_card?: never }): void {
  const before = read(order);
  const now = { ...before, ...choices };
  if (JSON.stringify(now) !== JSON.stringify(before)) write(order, now);
}

/** The cart of one store goes to another one. */
export function bringChoices(from: Id, to: Id): void {
  for (const order of keptOrders().filter(({ merchantId }) => sameId(merchantId, from))) {
    write({ ...order, merchantId: to }, read(order));
    tabNotes.remove(keyOf(order));
  }
}

/** Whoever signs in goes on with what he has chosen before, and finds nothing of anybody else. */
function giveAllTo(customerId: Id): void {
  for (const order of keptOrders().filter(other => !sameId(other.customerId, customerId))) {
    if (order.customerId === undefined) keepChoices({ ...order, customerId }, read(order));
    tabNotes.remove(keyOf(order));
  }
}

function read(order: OrderInProgress): object {
  const kept = JSON.parse(tabNotes.read(keyOf(order)) ?? 'null') as Kept | null;
  const note = new OrderNote({ kind: PRODUCTS_OF + order.merchantId, customerId: order.customerId });
  return kept && kept.time > note.placedUntil() ? kept.choices : {};
}

function write(order: OrderInProgress, choices: object): void {
  tabNotes.keep(keyOf(order), JSON.stringify({ time: Date.now(), choices } satisfies Kept));
}
