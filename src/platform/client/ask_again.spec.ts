import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { askAgain } from './ask_again';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it.each([
  ['an answer after two passing failures', [{ status: 503 }, { status: 0 }], 'answer', 3],
  ['a failure that lasts', [{ status: 429 }, { status: 429 }, { status: 429 }, { status: 429 }], { status: 429 }, 4],
  ['an answer after a breakdown', [{ status: 500 }], 'answer', 2],
  ['a breakdown over the same question', [{ status: 500 }, { status: 500 }], { status: 500 }, 2],
  ['a refusal, at once', [{ status: 404 }], { status: 404 }, 1],
  ['what is no failure of a request, at once', ['No such store'], 'No such store', 1],
])('hands over %s', async (_, failures, outcome, times) => {
  const left: unknown[] = [...failures];
  const ask = vi.fn(async () => {
    if (left.length) throw left.shift();
    return 'answer';
  });
  const settled = askAgain(ask).catch((reason: unknown) => reason);
  await vi.runAllTimersAsync();
  expect(await settled).toEqual(outcome);
  expect(ask).toHaveBeenCalledTimes(times);
});
