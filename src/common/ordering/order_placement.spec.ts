import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { findEarlierOrder, placeOnce, type ArrivedOrder, type Placeable } from './order_placement';

/** A server that takes orders, over a line that may lose the answer. */
let orders: ArrivedOrder[];
const latestOrder = () => Promise.resolve(orders[0]);
const store = (content = '7 x 2') => {
  const id = orders.length + 1;
  orders.unshift({ id, content, answer: { order: { id } } });
};

type Journey =
  'arrives' | 'names no order' | 'is answered with nothing' | 'times out on the way' | 'is never answered' | 'is lost' | 'is refused' | 'is with the bank';

function order(journey: Journey, more: Partial<Placeable> = {}): Placeable & { send: ReturnType<typeof vi.fn> } {
  const send = vi.fn(async (): Promise<unknown> => {
    if (journey === 'is refused') throw { result: 20, description: 'Your card was declined.' };
    if (journey === 'is with the bank') setTimeout(store, 50_000);
    else if (journey !== 'is lost') store();
    if (journey === 'times out on the way') throw { status: 504, body: '<h1>Gateway Timeout</h1>' };
    if (journey === 'is lost' || journey === 'is with the bank') throw { status: 0 };
    if (journey === 'is never answered') return new Promise(() => undefined);
    return { 'names no order': {}, 'is answered with nothing': null }[journey as string] ?? (journey === 'arrives' ? orders[0]!.answer : null);
  });
  return {
    kind: 'products',
    customerId: 5,
    content: '7 x 2',
    shownSince: Date.now(),
    lastOrder: latestOrder(),
    latestOrder,
    orderIdIn: answer => (answer as { order?: { id: number } } | null)?.order?.id,
    ...more,
    send,
  };
}

beforeEach(() => {
  vi.useFakeTimers();
  localStorage.clear();
  orders = [{ id: 1, content: '7 x 2', answer: 'of last week' }];
});
afterEach(() => vi.useRealTimers());

async function settled<Result>(promise: Promise<Result>): Promise<Result | { failure: unknown }> {
  const outcome = promise.catch((failure: unknown) => ({ failure }));
  await vi.runAllTimersAsync();
  return outcome;
}

const SECOND = { id: 2, answer: { order: { id: 2 } } };
const NOT_ARRIVED = { failure: expect.stringContaining('has not reached the store') };
const MAY_HAVE_ARRIVED = { failure: expect.stringContaining('look at your order history') };

it.each<[Journey, unknown]>([
  ['arrives', SECOND],
  ['names no order', SECOND],
  ['is answered with nothing', SECOND],
  ['times out on the way', SECOND],
  ['is with the bank', SECOND],
  ['is lost', NOT_ARRIVED],
  ['is refused', { failure: expect.objectContaining({ description: 'Your card was declined.' }) }],
])('an order that %s ends with %j', async (journey, outcome) => {
  const result = await settled(placeOnce(order(journey)));
  if ('failure' in result) expect(result).toEqual(outcome);
  else expect(result).toMatchObject(outcome as object);
});

it('finds a lost order also when the history could not be read as the checkout began', async () => {
  const lastOrder = Promise.reject(new Error('offline'));
  expect(await settled(placeOnce(order('times out on the way', { lastOrder })))).toMatchObject(SECOND);
});

it('keeps nobody waiting for an answer that never comes', async () => {
  const start = Date.now();
  const found = placeOnce(order('is never answered')).then(({ id }) => [id, Date.now() - start]);
  expect(await settled(found)).toEqual([2, 10_000]);
});

it('says soon that a server has broken down, and looks again before it sends another order', async () => {
  const breakdown = () => Promise.reject({ status: 500, responseText: '<h1>Internal Server Error</h1>' });
  const start = Date.now();
  const placed = placeOnce({ ...order('is lost'), send: breakdown }).catch((failure: unknown) => [failure, Date.now() - start]);
  expect(await settled(placed)).toEqual([expect.stringContaining('has not reached the store'), expect.toSatisfy((ms: number) => ms < 10_000)]);
  store();
  const again = order('arrives');
  expect(await settled(placeOnce(again))).toMatchObject({ id: 2 });
  expect(again.send).not.toHaveBeenCalled();
});

it('takes no other order for the one that was lost', async () => {
  const placed = placeOnce(order('is lost'));
  store('8 x 1');
  expect(await settled(placed)).toEqual(NOT_ARRIVED);
});

describe('a page that is loaded anew while the order is with the bank', () => {
  beforeEach(async () => {
    void placeOnce(order('is with the bank')).catch(() => undefined);
    await vi.advanceTimersByTimeAsync(20_000);
  });

  it('finds it', async () => {
    expect(await settled(findEarlierOrder(order('arrives')))).toMatchObject({ id: 2 });
  });

  it('does not send it again', async () => {
    const again = order('arrives');
    expect(await settled(placeOnce(again))).toMatchObject({ id: 2 });
    expect(again.send).not.toHaveBeenCalled();
  });

  it('leaves it alone when it belongs to another customer, or is of another kind', async () => {
    expect(await settled(findEarlierOrder(order('arrives', { customerId: 6 })))).toBeUndefined();
    expect(await settled(findEarlierOrder(order('arrives', { kind: 'tickets' })))).toBeUndefined();
  });
});

it('orders again what was surely lost', async () => {
  await settled(placeOnce(order('is lost')));
  const again = order('arrives');
  expect(await settled(placeOnce(again))).toMatchObject({ id: 2 });
  expect(again.send).toHaveBeenCalledOnce();
});

describe('a second tab with the same cart', () => {
  it('leads to the order that the first has placed', async () => {
    const second = order('arrives');
    vi.advanceTimersByTime(1000);
    await settled(placeOnce(order('arrives')));
    expect(await settled(placeOnce(second))).toEqual({ id: 2 });
    expect(second.send).not.toHaveBeenCalled();
  });

  it('orders other bottles, the same ones put into the cart since, and those that the first was refused', async () => {
    const other = order('arrives', { content: '8 x 1' });
    const refusedThere = order('arrives');
    vi.advanceTimersByTime(1000);
    await settled(placeOnce(order('is refused')));
    expect(await settled(placeOnce(refusedThere))).toMatchObject({ id: 2 });
    expect(await settled(placeOnce(other))).toMatchObject({ id: 3 });
    vi.advanceTimersByTime(1000);
    expect(await settled(placeOnce(order('arrives')))).toMatchObject({ id: 4 });
  });
});

it('promises nothing when it cannot look', async () => {
  const blind = { latestOrder: () => Promise.reject(new Error('offline')) };
  expect(await settled(placeOnce(order('times out on the way', blind)))).toEqual(MAY_HAVE_ARRIVED);
  localStorage.clear();
  const lastOrder = Promise.reject(new Error('offline'));
  lastOrder.catch(() => undefined);
  expect(await settled(placeOnce(order('times out on the way', { lastOrder, latestOrder: () => lastOrder })))).toEqual(MAY_HAVE_ARRIVED);
  // Warned once, the shopper decides.
  expect(await settled(placeOnce(order('arrives')))).toMatchObject({ id: expect.any(Number) });
});
