/**
 * Sends an order once, whatever happens to its answer.
 *
 * 1. Before it leaves, the browser notes what is ordered and which order was the customer's newest.
 * 2. An order that the server refuses is settled: the note goes. One that it takes is noted with its number, so that a
 *    second tab with the same cart finds it in place of buying again.
 * 3. When the answer is lost or names no order, the order may have arrived all the same. The customer's newest order tells:
 *    if it is another one than before, with the same content, it is this one. A server that waits for a bank shows it as
 *    late as it would have answered, so nobody is told before that the order is lost. A server that has broken off works on
 *    nothing any more: what it has stored shows in a moment.
 * 4. An answer can also stay away without a word, as on a bad line. So the history is looked at while it is awaited, too.
 * 5. A page that is loaded again finds the note and looks, too; so does whoever presses the button again.
 *
 * The browser itself may send a request a second time when the line breaks. Both carry the same `ov_request_guid`, by which
 * the server knows them as one order.
 */
import { type Id } from '../../platform/records/product_records';
import { sameId } from '../../platform/records/same_id';
import { withinPatience } from '../../platform/client/within_patience';
import { Refusal } from '../api/refusal';
import { oneTabAtATime } from './one_tab_at_a_time';
import { OrderNote, type SentOrder } from './order_note';

/** Banks take their time. */
const PATIENCE_MS = 60_000;
/** By then an order that has arrived is in the history. */
const STORED_AFTER_MS = PATIENCE_MS + 5000;
/** The history may be read from a copy that lags behind. */
const STORED_AFTER_BREAKDOWN_MS = 5000;
/** The history only helps when something goes wrong. */
const PATIENCE_FOR_HISTORY_MS = 3000;
const PATIENCE_FOR_A_LOOK_MS = 8000;
const PAUSE_BETWEEN_LOOKS_MS = 2000;
/** Whoever waits longer may wait for an answer that is lost. */
const USUAL_WAIT_MS = 10_000;
/** The shopper's connection may come back; until then nobody can tell anything. */
const BLIND_FOR_MS = 10_000;

const NOT_ARRIVED = 'The connection was lost, and your order has not reached the store. Please try again.';
const BROKEN_DOWN = 'Your order has not reached the store. Please try again.';
const FATE_UNKNOWN = 'The connection was lost. Your order may have reached the store: please look at your order history before you try again.';

export interface PlacedOnce {
  readonly id: Id;
  /** The server's answer, or what the history knows in its form. Absent when another tab has placed the order, and reported it. */
  readonly answer?: unknown;
}

/** An order read back from the customer's history. */
export interface ArrivedOrder extends PlacedOnce {
  /** Absent where the history doesn't tell it. */
  readonly content?: string;
  readonly answer: unknown;
}

/** Where an order is looked for. */
export interface OrderTrail {
  /** What is bought where, such as "products of 101". Each kind has a history of its own. */
  readonly kind: string;
  readonly customerId: Id | undefined;
  /** The customer's newest order of this kind; undefined before the first one. Fails when it can't be known. */
  latestOrder(): Promise<ArrivedOrder | undefined>;
  /** The history may not list the kind. Then an order that isn't there may have arrived all the same. */
  readonly mayHideOrders?: boolean;
}

/** What is placed. */
export interface Placeable extends OrderTrail {
  readonly content: string;
  /** Since when the page shows this content. An order of the same that another tab has placed since then is this one. */
  readonly shownSince: number;
  /** The customer's newest order when the checkout began. */
  readonly lastOrder: Promise<ArrivedOrder | undefined>;
  send(): Promise<unknown>;
  /** Undefined for an answer that names no order. */
  orderIdIn(answer: unknown): Id | undefined;
}

/** Fails with the server's refusal, or a text for the shopper. */
export function placeOnce(order: Placeable): Promise<PlacedOnce> {
  return oneTabAtATime(`ov_order ${order.kind}`, () => place(order));
}

async function place(order: Placeable): Promise<PlacedOnce> {
  const note = new OrderNote(order.kind, order.customerId);
  const noted = note.read();
  if (noted?.placedAs === undefined) {
    const earlier = noted && (await find(noted, order));
    if (earlier) return earlier;
  } else if (noted.content === order.content && noted.time >= order.shownSince) {
    return { id: noted.placedAs };
  }

  // The connection may have failed when the checkout began, and be back.
  const lastOrder = order.lastOrder.catch(() => order.latestOrder());
  const before = await withinPatience(lastOrder, PATIENCE_FOR_HISTORY_MS).then(
    // Another tab may have placed one since this checkout began.
    last => ({ lastOrderId: noted?.placedAs !== undefined && noted.time >= order.shownSince ? noted.placedAs : last?.id }),
    () => ({ isUntraceable: true }),
  );
  const sent: SentOrder = { customerId: order.customerId, content: order.content, time: Date.now(), ...before };
  note.write(sent);
  try {
    const answer = await withinPatience(firstWord(order, sent), PATIENCE_MS);
    const id = order.orderIdIn(answer);
    if (id == null) throw new Error('The answer names no order.');
    note.write({ ...sent, placedAs: id });
    return { id, answer };
  } catch (failure) {
    if (new Refusal(failure).mayBeSentAgain) {
      note.erase();
      throw failure;
    }
    const { isBreakdown } = new Refusal(failure);
    const lost: SentOrder = isBreakdown ? { ...sent, storedBy: Date.now() + STORED_AFTER_BREAKDOWN_MS } : sent;
    note.write(lost);
    const arrived = await find(lost, order);
    if (!arrived) throw isBreakdown ? `${new Refusal(failure, 'Something went wrong.').text} ${BROKEN_DOWN}` : NOT_ARRIVED;
    return arrived;
  }
}

/** The server's answer, or what the history says when that takes longer than usual. */
function firstWord(order: Placeable, sent: SentOrder): Promise<unknown> {
  const answer = order.send();
  if (sent.isUntraceable) return answer;
  return new Promise((resolve, reject) => {
    let isAwaited = true;
    answer.then(resolve, reject).finally(() => (isAwaited = false));
    const look = async () => {
      if (!isAwaited || Date.now() > sent.time + PATIENCE_MS) return;
      const latest = await order.latestOrder().catch(() => undefined);
      if (isIt(latest, sent)) resolve(latest.answer);
      else setTimeout(look, PAUSE_BETWEEN_LOOKS_MS);
    };
    setTimeout(look, USUAL_WAIT_MS);
  });
}

function isIt(latest: ArrivedOrder | undefined, sent: SentOrder): latest is ArrivedOrder {
  return latest !== undefined && !sameId(latest.id, sent.lastOrderId) && (latest.content ?? sent.content) === sent.content;
}

/** Whether an order of this kind was on its way when the page was loaded. */
export function hasEarlierOrder({ kind, customerId }: OrderTrail): boolean {
  const noted = new OrderNote(kind, customerId).read();
  return noted !== undefined && noted.placedAs === undefined;
}

/** That order, if it has arrived. */
export async function findEarlierOrder(trail: OrderTrail): Promise<PlacedOnce | undefined> {
  const noted = new OrderNote(trail.kind, trail.customerId).read();
  return noted?.placedAs === undefined && noted ? find(noted, trail) : undefined;
}

/** For an order that has arrived when nobody could be told: the page is about to be loaded anew, and is to find it. */
export function lookAgainLater({ kind, customerId }: OrderTrail): void {
  const note = new OrderNote(kind, customerId);
  const noted = note.read();
  if (noted) note.write({ ...noted, placedAs: undefined });
}

async function find(sent: SentOrder, trail: OrderTrail): Promise<PlacedOnce | undefined> {
  const note = new OrderNote(trail.kind, trail.customerId);
  if (sent.isUntraceable) {
    // The shopper looks, and then decides.
    note.erase();
    throw FATE_UNKNOWN;
  }
  let lastSight = Date.now();
  for (;;) {
    const isLastLook = Date.now() >= (sent.storedBy ?? sent.time + STORED_AFTER_MS);
    const latest = await withinPatience(trail.latestOrder(), PATIENCE_FOR_A_LOOK_MS).then(
      order => ({ order }),
      () => undefined,
    );
    if (isIt(latest?.order, sent)) {
      note.write({ ...sent, placedAs: latest.order.id });
      return latest.order;
    }
    if (latest) lastSight = Date.now();
    else if (isLastLook || Date.now() - lastSight >= BLIND_FOR_MS) throw FATE_UNKNOWN;
    if (isLastLook && trail.mayHideOrders) {
      note.erase();
      throw FATE_UNKNOWN;
    }
    if (isLastLook) return undefined;
    await new Promise(resolve => setTimeout(resolve, PAUSE_BETWEEN_LOOKS_MS));
    // The tab that has sent it may have had its answer meanwhile.
    const now = note.read();
    if (now?.placedAs !== undefined) return { id: now.placedAs };
    if (!now) return undefined;
  }
}
