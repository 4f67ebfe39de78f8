import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type TotalsAnswer } from '../choose/order_choices';
import { OrderTotals } from './order_totals';
import { priceRows } from './price_rows';

const bill = (value: string): TotalsAnswer => ({ price_descriptors: [{ title: 'Total', value }] });
const question = signal('1');
let answers: { give(answer: TotalsAnswer | null): void; refuse(reason: unknown): void }[];
let totals: OrderTotals;

beforeEach(() => {
  vi.useFakeTimers();
  question.set('1');
  answers = [];
  totals = TestBed.runInInjectionContext(() => new OrderTotals(question, () => new Promise((give, refuse) => answers.push({ give, refuse }))));
});
afterEach(() => vi.useRealTimers());

async function wait(milliseconds = 0): Promise<void> {
  TestBed.tick();
  await vi.advanceTimersByTimeAsync(milliseconds);
}

it('asks once for changes in a row, and shows no total that is not the newest', async () => {
  await wait(200);
  question.set('2');
  await wait(200);
  question.set('3');
  await wait(300);
  expect(answers).toHaveLength(1);

  question.set('4');
  await wait(300);
  answers[1]!.give(bill('$4'));
  answers[0]!.give(bill('$3'));
  await wait();
  expect(priceRows(totals.answer())).toEqual([{ title: 'Total', value: '$4' }]);

  question.set('5');
  expect(totals.outcome()).toBeUndefined();
  await wait(300);
  answers[2]!.refuse('offline');
  await wait();
  expect([totals.outcome(), totals.answer()]).toEqual([{ failure: 'offline' }, undefined]);
});

it('is known once the newest question is answered, and asks again for somebody who is about to buy', async () => {
  await wait(300);
  answers[0]!.give(bill('$40'));
  await wait();
  question.set('2');
  const known = totals.known();
  question.set('3');
  answers[1]!.give(bill('$50'));
  await wait();
  answers[2]!.give(bill('$60'));
  await known;
  expect(priceRows(totals.answer())[0]!.value).toBe('$60');
  const renewed = totals.renew();
  answers.at(-1)!.give(bill('$55'));
  await renewed;
  expect(priceRows(totals.answer())[0]!.value).toBe('$55');
});

it.each([{}, { price_descriptors: [] }, bill('NaN'), bill('$undefined')])('takes %j for no total', async answer => {
  await wait(300);
  answers[0]!.give(answer);
  await wait();
  expect(totals.outcome()).toEqual({ failure: expect.stringContaining('could not be computed') });
});
