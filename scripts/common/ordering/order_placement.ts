/**
 * Sends an order once, whatever happens to its answer.
 *
 * 1. Before it leaves, the tab notes what is ordered and which order was the customer's newest.
 * 2. An order that the server takes or refuses is settled: the note goes.
 * 3. When the answer is lost, the order may have arrived all the same. The customer's newest order tells: if it is
 *    another one than before, with the same content, it is this one. A server that waits for a bank shows it late.
 * 4. An answer can also stay away without a word, as on a bad line. So the history is looked at while it is awaited, too.
 * 5. A page that is loaded again finds the note and looks, too; so does whoever presses the button again.
 */
import { type Id } from '../../../web_platform/records/product_records';
import { sameId } from '../../../web_platform/records/same_id';
import { withinPatience } from '../../../web_platform/client/within_patience';
import { orderAttempt, type OrderAttempt } from './order_attempt';

/** Banks take their time. */
const PATIENCE_MS = 60_000;
/** The history only helps when something goes wrong. */
const PATIENCE_FOR_HISTORY_MS = 3000;
const PAUSE_BETWEEN_LOOKS_MS = 2000;
/** Whoever waits longer may wait for an answer that is lost. */
const USUAL_WAIT_MS = 10_000;
/** By then an order that has arrived is in the history. */
const STORED_AFTER_MS = 15_000;
/** For the shopper's own connection, after it was lost. */
const LOOKS_AT_LEAST_MS = 2 * PAUSE_BETWEEN_LOOKS_MS;

const NOT_ARRIVED = 'The connection was lost, and your order has not reached the store. Please try again.';
const FATE_UNKNOWN = 'The connection was lost. Your order may have reached the store: please look at your order history before you try again.';

/** An order read back from the customer's history. */
export interface ArrivedOrder {
  readonly id: Id;
  readonly content: string;
  /** In the form of the answer to a placed order. */
  readonly answer: unknown;
}

/** What is placed. */
export interface Placeable {
  readonly customerId: Id | undefined;
  readonly content: string;
  /** The customer's newest order when the checkout began; undefined for a first order. Fails when it can't be known. */
  readonly lastOrder: Promise<ArrivedOrder | undefined>;
  latestOrder(): Promise<ArrivedOrder | undefined>;
  send(): Promise<unknown>;
}

/** Answers what the server says of the placed order, or fails with its refusal or a text for the shopper. */
export async function placeOnce(order: Placeable): Promise<unknown> {
  const earlier = await findEarlier(order.customerId, order.latestOrder);
  if (earlier) return earlier.answer;

  const before = await withinPatience(order.lastOrder, PATIENCE_FOR_HISTORY_MS).then(
    last => ({ lastOrderId: last?.id }),
    () => ({ isUntraceable: true }),
  );
  const attempt: OrderAttempt = { customerId: order.customerId, content: order.content, time: Date.now(), ...before };
  orderAttempt.remember(attempt);
  try {
    const answer = await withinPatience(firstWord(order.send(), attempt, order.latestOrder), PATIENCE_MS);
    orderAttempt.forget();
    return answer;
  } catch (failure) {
    if (isRefusal(failure)) {
      orderAttempt.forget();
      throw failure;
    }
    const arrived = await find(attempt, order.latestOrder, Date.now() + LOOKS_AT_LEAST_MS);
    if (!arrived) throw NOT_ARRIVED;
    return arrived.answer;
  }
}

/** The server's answer, or what the history says when that takes longer than usual. */
function firstWord(answer: Promise<unknown>, attempt: OrderAttempt, latestOrder: Placeable['latestOrder']): Promise<unknown> {
  if (attempt.isUntraceable) return answer;
  return new Promise((resolve, reject) => {
    let isAwaited = true;
    answer.then(resolve, reject).finally(() => (isAwaited = false));
    const look = async () => {
      if (!isAwaited || Date.now() > attempt.time + PATIENCE_MS) return;
      const latest = await latestOrder().catch(() => undefined);
      if (isArrived(latest, attempt)) resolve(latest.answer);
      else setTimeout(look, PAUSE_BETWEEN_LOOKS_MS);
    };
    setTimeout(look, USUAL_WAIT_MS);
  });
}

function isArrived(latest: ArrivedOrder | undefined, attempt: OrderAttempt): latest is ArrivedOrder {
  return latest !== undefined && !sameId(latest.id, attempt.lastOrderId) && latest.content === attempt.content;
}

/** The order that this tab had on its way when it was loaded anew. */
export async function findEarlier(customerId: Id | undefined, latestOrder: Placeable['latestOrder']): Promise<ArrivedOrder | undefined> {
  const attempt = orderAttempt.recall(customerId);
  return attempt && find(attempt, latestOrder);
}

async function find(attempt: OrderAttempt, latestOrder: Placeable['latestOrder'], atLeastUntil = 0): Promise<ArrivedOrder | undefined> {
  if (attempt.isUntraceable) {
    // The shopper looks, and then decides.
    orderAttempt.forget();
    throw FATE_UNKNOWN;
  }
  const lastLook = Math.max(attempt.time + STORED_AFTER_MS, atLeastUntil);
  for (;;) {
    const latest = await latestOrder().catch(() => {
      throw FATE_UNKNOWN;
    });
    if (isArrived(latest, attempt)) {
      orderAttempt.forget();
      return latest;
    }
    if (Date.now() >= lastLook) return undefined;
    await new Promise(resolve => setTimeout(resolve, PAUSE_BETWEEN_LOOKS_MS));
  }
}

/** The server's own word, in contrast to a lost answer. */
function isRefusal(failure: unknown): boolean {
  return typeof failure === 'string' || typeof (failure as { result?: unknown } | null | undefined)?.result === 'number';
}
