import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { findEarlier, placeOnce, type ArrivedOrder, type Placeable } from './order_placement';

/** A server that takes orders, over a line that may lose the answer. */
let orders: ArrivedOrder[];
const lastOrderOf = () => Promise.resolve(orders[0]);

function order(
  journey: 'arrives' | 'answer lost' | 'answer never comes' | 'request lost' | 'refused',
  more: Partial<Placeable> = {},
): Placeable & { send: ReturnType<typeof vi.fn> } {
  const send = vi.fn(async () => {
    if (journey === 'refused') throw { result: 20, description: 'Your card was declined.' };
    if (journey !== 'request lost') orders.unshift({ id: orders.length + 1, content: '7 x 2', answer: { order: { id: orders.length + 1 } } });
    if (journey === 'answer lost' || journey === 'request lost') throw { status: 0 };
    return journey === 'answer never comes' ? new Promise(() => undefined) : orders[0]!.answer;
  });
  return { customerId: 5, content: '7 x 2', lastOrder: lastOrderOf(), latestOrder: lastOrderOf, ...more, send };
}

beforeEach(() => {
  vi.useFakeTimers();
  sessionStorage.clear();
  orders = [{ id: 1, content: '7 x 2', answer: 'of last week' }];
});
afterEach(() => vi.useRealTimers());

async function settled<Result>(promise: Promise<Result>): Promise<Result | { failure: unknown }> {
  const outcome = promise.catch((failure: unknown) => ({ failure }));
  await vi.runAllTimersAsync();
  return outcome;
}

it.each([
  ['arrives', { order: { id: 2 } }],
  ['answer lost', { order: { id: 2 } }],
  ['request lost', { failure: expect.stringContaining('has not reached the store') }],
  ['refused', { failure: expect.objectContaining({ description: 'Your card was declined.' }) }],
] as const)('an order whose road is "%s" ends with %j', async (journey, outcome) => {
  expect(await settled(placeOnce(order(journey)))).toEqual(outcome);
});

it('keeps nobody waiting for an answer that never comes', async () => {
  const start = Date.now();
  const found = placeOnce(order('answer never comes')).then(answer => [answer, Date.now() - start]);
  expect(await settled(found)).toEqual([{ order: { id: 2 } }, 10_000]);
});

it('does not send an order again that arrived before the page was loaded anew', async () => {
  void order('arrives').send();
  sessionStorage.setItem('ov_orderAttempt', JSON.stringify({ customerId: '5', content: '7 x 2', lastOrderId: 1, time: Date.now() }));
  const again = order('arrives');
  expect(await settled(placeOnce(again))).toEqual({ order: { id: 2 } });
  expect(again.send).not.toHaveBeenCalled();

  const next = order('arrives');
  expect(await settled(placeOnce(next))).toEqual({ order: { id: 3 } });
  expect(next.send).toHaveBeenCalledOnce();
});

it('waits for an order that is still at the bank when the page is loaded anew, and orders again when it is surely lost', async () => {
  const attempt = { customerId: 5, content: '7 x 2', lastOrderId: 1, time: Date.now() };
  sessionStorage.setItem('ov_orderAttempt', JSON.stringify(attempt));
  setTimeout(() => void order('arrives').send(), 9000);
  const again = order('arrives');
  expect(await settled(placeOnce(again))).toEqual({ order: { id: 2 } });
  expect(again.send).not.toHaveBeenCalled();

  sessionStorage.setItem('ov_orderAttempt', JSON.stringify({ ...attempt, lastOrderId: 2, time: Date.now() }));
  await settled(placeOnce(again));
  expect(again.send).toHaveBeenCalledOnce();
});

it('leaves the attempt of another customer alone', async () => {
  void placeOnce(order('request lost')).catch(() => undefined);
  await vi.runAllTimersAsync();
  void order('arrives').send();
  expect(await findEarlier(6, lastOrderOf)).toBeUndefined();
  expect(await findEarlier(5, lastOrderOf)).toMatchObject({ id: 2 });
});

it('promises nothing when it cannot look', async () => {
  const blind = { latestOrder: () => Promise.reject(new Error('offline')) };
  const warning = { failure: expect.stringContaining('look at your order history') };
  expect(await settled(placeOnce(order('answer lost', blind)))).toEqual(warning);
  sessionStorage.clear();
  const lastOrder = Promise.reject(new Error('offline'));
  lastOrder.catch(() => undefined);
  expect(await settled(placeOnce(order('answer lost', { lastOrder })))).toEqual(warning);
  // Warned once, the shopper decides.
  expect(await settled(placeOnce(order('arrives')))).toEqual({ order: { id: expect.any(Number) } });
});
