/**
 * What was chosen for an order stays until it is placed: the address, the gift, the coupon, the day and all else outlive a
 * reload, a look around the shop and another way of getting the order. Kept for one kind of order, as its `OrderTrail` names
 * it, one customer, and with a business user one restaurant, in one tab:
 *
 *     const order = { kind, customerId, account };      // as soon as it is known who is there, also when that is nobody
 *     const chosen = keptChoices<OwnChoices>(order);    // {} for a new order
 *     keepChoices(order, { coupon: 'WELCOME10' });      // all others stay; undefined takes one back
 *
 * - Each front end keeps its choices under its own names, as plain data, and never what pays.
 * - Whoever signs out takes them along. A session that has run out leaves them: its customer comes back and goes on.
 * - Nobody else erases them. What was kept before an order was placed, in whichever tab, is gone with it. Only whoever has placed
 *   it keeps nothing more after that.
 * - What was chosen half a day ago has ended, too. Screens that sell say so, with `wordAboutOldChoices`.
 * - What somebody chose before signing in is his afterwards. The next customer finds nothing of the one before.
 * - When another store takes over the cart, `CartMove` brings them along. The front end says what that store can't do.
 */
import { CHOICES, tabNotes } from '../../platform/client/page_storage';
import { type Id } from '../../platform/records/product_records';
import { sameId } from '../../platform/records/same_id';
import { OrderNote, PRODUCTS_OF } from './order_note';
import { type Slip } from './slip';

export interface OrderInProgress extends Pick<Slip, 'kind' | 'customerId'> {
  /** The restaurant for which a business user buys: each has a cart of its own. */
  readonly account?: Id | undefined;
}

interface Kept {
  readonly choices: object;
  /** Earlier ones have ended, and nobody has said so yet. */
  readonly haveEnded?: boolean;
}

/** Tabs stay open for weeks, and a gift is not for whoever comes next. */
const KEPT_FOR_MS = 12 * 60 * 60_000;

const ENDED = 'What you chose for your order on an earlier visit has ended. Please look at it before you buy.';

const keyOf = ({ kind, customerId, account }: OrderInProgress) => `${CHOICES}${customerId ?? ''}${account == null ? '' : `/${account}`} ${kind}`;

function keptOrders(): OrderInProgress[] {
  return tabNotes.keys().flatMap(key => {
    const [, customerId, account, kind] = /^ov_choices ([^\s/]*)(?:\/(\S+))? (.+)$/.exec(key) ?? [];
    return kind ? { kind, customerId: customerId || undefined, account } : [];
  });
}

export function keptChoices<Choices extends object>(order: OrderInProgress): Partial<Choices> {
  if (order.customerId !== undefined) giveAllTo(order);
  return read(order).choices;
}

export function keepChoices<Choices extends object>(order: OrderInProgress, choices: Choices & { readonly credit_card?: never }): void {
  const before = read(order);
  write(order, { ...before, choices: { ...before.choices, ...choices } });
}

/** For the shopper, who reads it once. Undefined when nothing has ended without a word. */
export function wordAboutOldChoices(order: OrderInProgress): string | undefined {
  const { choices, haveEnded } = read(order);
  if (!haveEnded) return undefined;
  write(order, { choices });
  return ENDED;
}

/** The cart of one store goes to another one. */
export function bringChoices(from: Id, to: Id): void {
  for (const order of keptOrders().filter(({ kind }) => kind === PRODUCTS_OF + from)) {
    write({ ...order, kind: PRODUCTS_OF + to }, read(order));
    tabNotes.remove(keyOf(order));
  }
}

/** Whoever signs in goes on with what he has chosen before, and finds nothing of anybody else. */
function giveAllTo({ customerId, account }: OrderInProgress): void {
  for (const order of keptOrders().filter(other => !sameId(other.customerId, customerId))) {
    if (order.customerId === undefined) {
      const own = { ...order, customerId, account };
      const [before, { choices, ...others }] = [read(own), read(order)];
      write(own, { ...before, ...others, choices: { ...before.choices, ...choices } });
    }
    tabNotes.remove(keyOf(order));
  }
}

function read(order: OrderInProgress): Kept {
  const { time = 0, ...kept } = JSON.parse(tabNotes.read(keyOf(order)) ?? '{}') as Partial<Kept> & { readonly time?: number };
  if (time <= new OrderNote(order).placedUntil()) return { choices: {} };
  if (Date.now() - time <= KEPT_FOR_MS) return { choices: {}, ...kept };
  return { choices: {}, ...((kept.haveEnded || Object.values(kept.choices ?? {}).some(Boolean)) && { haveEnded: true }) };
}

function write(order: OrderInProgress, kept: Kept): void {
  if (JSON.stringify(kept) !== JSON.stringify(read(order))) tabNotes.keep(keyOf(order), JSON.stringify({ ...kept, time: Date.now() }));
}
