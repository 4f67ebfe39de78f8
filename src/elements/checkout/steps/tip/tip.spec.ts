import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type TipLevel } from '../../../../common/ordering/order_choices';
import { openStep, write } from '../step_harness.testing';
import { TipComponent } from './tip';

const MERCHANT = { tip_config: { allow_cash_tip: true, allow_custom_tip: true, tip_levels: ['20', '15', '18'], default_pickup_tip: 18 } };
const reported = vi.fn();

function open(subtotal = 50, tip?: TipLevel) {
  reported.mockClear();
  const inputs = (change: (data: object) => void) => ({
    currentSubtotal: subtotal,
    tipSelected: (tip: object, advance: boolean) => {
      reported(tip, advance);
      change({ tip });
    },
  });
  const harness = openStep(TipComponent, inputs, { offer_type: 'pick_up', tip }, MERCHANT);
  harness.fixture.detectChanges();
  const choose = (name: string) => [...harness.page.querySelectorAll('button')].find(({ textContent }) => textContent.includes(name))!.click();
  return { ...harness, choose };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it("starts with the merchant's usual tip and moves on with the last of several choices", () => {
  const { page, step, choose } = open();
  expect([...page.querySelectorAll('button')].map(({ textContent }) => textContent.trim().replace(/\s+/g, ' '))).toEqual([
    'Cash tip',
    '15% $7.50',
    '18% $9.00',
    '20% $10.00',
    'Custom tip',
  ]);
  expect(reported.mock.calls).toEqual([[{ key: '18%', amount: '9.00' }, false]]);
  expect(step.title()).toBe('Tip: <b>18% | $9.00</b>');
  choose('15%');
  choose('Cash');
  vi.advanceTimersByTime(200);
  expect(reported.mock.calls.slice(1)).toEqual([[{ key: 'Cash tip' }, true]]);
  expect(step.title()).toBe('Tip: Cash');
});

it("proposes the merchant's usual tip again when the way was changed", () => {
  const { change, fixture } = open();
  for (const offer_type of ['delivery', 'pick_up'] as const) {
    change({ offer_type, tip: undefined });
    fixture.detectChanges();
  }
  expect(reported.mock.calls).toEqual([
    [{ key: '18%', amount: '9.00' }, false],
    [{ key: '18%', amount: '9.00' }, false],
  ]);
});

it('follows the order, to the cent', () => {
  const { fixture } = open();
  fixture.componentRef.setInput('currentSubtotal', 10.25);
  fixture.detectChanges();
  expect(reported).toHaveBeenLastCalledWith({ key: '18%', amount: '1.85' }, false);
});

it('takes an amount of the shopper, and no letters', () => {
  const { fixture, page, choose } = open();
  choose('Custom');
  fixture.detectChanges();
  const field = page.querySelector('input')!;
  write(field, '12,75');
  write(field, '12,755');
  write(field, '12,a');
  expect(field.value).toBe('12,75');
  vi.advanceTimersByTime(200);
  expect(reported).toHaveBeenLastCalledWith({ key: 'Custom tip', amount: '12.75' }, false);
  // Pressed again, it still has no comma.
  choose('Custom');
  vi.advanceTimersByTime(200);
  expect(reported).toHaveBeenLastCalledWith({ key: 'Custom tip', amount: '12.75' }, false);
});

it('shows the amount that was typed before the steps around it have changed', () => {
  expect(open(50, { key: 'Custom tip', amount: '12.5' }).page.querySelector('input')!.value).toBe('12.5');
});
