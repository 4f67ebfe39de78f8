import { signal } from '@angular/core';
import { expect, it } from 'vitest';
import { checkoutStep, CheckoutStepComponent, type CheckoutSection } from '../step';
import { type StepKey } from '../../../common/ordering/choose/step_key';
import { StepProgress } from './step_progress';

const step = (key: StepKey, options = {}) => checkoutStep(key, CheckoutStepComponent as never, {}, options);
const [type, address, times, phone, card, terms, gift] = [
  step('offerType'),
  step('address', { isPassedOver: () => hasAddress }),
  step('delivery_times'),
  step('phone_number'),
  step('credit_card'),
  step('payment_terms', { noContent: true }),
  step('gift_data'),
] as const;
let hasAddress = false;

function begin(...sections: (readonly (typeof type)[])[]) {
  const steps = signal<CheckoutSection[]>(sections.map((steps, index) => ({ section: `${index}`, steps })));
  const shopper = signal(7);
  return { steps, shopper, progress: new StepProgress(steps, shopper) };
}

it('goes on from section to section, past what has no content, and ends with nothing open', () => {
  const { progress } = begin([type, phone], [card, terms], [gift]);
  const visited = [];
  while (progress.current()) {
    visited.push(progress.current());
    progress.next(progress.current()!);
  }
  expect(visited).toEqual([type, phone, card, gift]);
  expect([progress.isLast(gift), progress.isLast(terms)]).toEqual([true, false]);
});

it('asks for the address only if there is none', () => {
  const { progress } = begin([type, address, times]);
  progress.advance(type);
  expect(progress.current()).toBe(address);
  hasAddress = true;
  progress.open(type);
  progress.advance(type);
  expect(progress.current()).toBe(times);
});

it('leaves the shopper at a step that was opened while an answer was on its way', () => {
  const { progress } = begin([type, times, phone], [card]);
  progress.open(card);
  progress.advance(type);
  expect(progress.current()).toBe(card);
  progress.close();
  progress.advance(type);
  expect(progress.current()).toBe(card);
});

it('begins anew with another shopper', () => {
  const { shopper, progress } = begin([type, phone], [card]);
  progress.open(card);
  shopper.set(8);
  expect(progress.current()).toBe(type);
});

it('stays at its step when one before it goes away', () => {
  const { steps, progress } = begin([type, times, phone]);
  progress.open(phone);
  steps.set([{ section: '0', steps: [type, phone] }]);
  expect(progress.current()).toBe(phone);
  steps.set([{ section: '0', steps: [type] }]);
  expect(progress.current()).toBeUndefined();
});
