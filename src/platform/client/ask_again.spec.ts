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

it('asks a busy server for one thing of many, and for the others when it is back', async () => {
  let isBusy = true;
  const ask = vi.fn(async () => (isBusy ? Promise.reject({ status: 503 }) : 'answer'));
  const answers = Promise.all(Array.from({ length: 10 }, () => askAgain(ask)));
  await vi.advanceTimersByTimeAsync(1000);
  expect(ask).toHaveBeenCalledTimes(10 + 1);
  isBusy = false;
  await vi.runAllTimersAsync();
  expect(await answers).toEqual(Array(10).fill('answer'));
  expect(ask).toHaveBeenCalledTimes(10 + 1 + 10);
});

it('gets the other answers while the server is busy with one question', async () => {
  const search = vi.fn(() => Promise.reject({ status: 503 }));
  const failures = [{ status: 503 }];
  const settled = Promise.allSettled([askAgain(search), askAgain(async () => (failures.length ? Promise.reject(failures.pop()) : 'answer'))]);
  await vi.runAllTimersAsync();
  expect((await settled).map(({ status }) => status)).toEqual(['rejected', 'fulfilled']);
});
