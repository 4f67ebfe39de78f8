import { addDays, format } from 'date-fns';
import { expect, it, vi } from 'vitest';
import { openStep, write } from '../step_harness.testing';
import { DeliveryTimesComponent } from './delivery_times';

const WINDOW = { start: '2026-06-14T10:00:00.000-04:00', end: '2026-06-14T12:00:00.000-04:00' };

it('shows a future date once it is chosen, and none before', async () => {
  const inputs = (change: (data: object) => void) => ({
    options: [WINDOW],
    windowSelected: (delivery_times: object) => change({ delivery_times }),
    notesAdded: vi.fn(),
  });
  const { fixture, page, change } = openStep(DeliveryTimesComponent, inputs, { offer_type: 'delivery', delivery_times: WINDOW });
  page.querySelector<HTMLElement>('[data-hook="future-date-button"]')!.click();
  const field = async () => {
    await fixture.whenStable();
    return vi.waitFor(() => page.querySelector<HTMLInputElement>('[data-hook="future-date-selector"] input')!.value);
  };
  expect(await field()).toBe('');
  change({ delivery_times: { start: '2026-07-20T10:00:00.000-04:00', end: '2026-07-20T18:00:00.000-04:00' } });
  expect(await field()).toBe('7/20/2026');
});

const inAWeek = (days = 0) => addDays(new Date(), 7 + days);

it.each([
  [format(inAWeek(3), 'yyyy-MM-dd'), inAWeek(3)],
  [format(inAWeek(3), 'M/d/yy'), inAWeek(3)],
  [format(inAWeek(-1), 'M/d/yyyy'), undefined],
  [format(inAWeek(3), 'M/d'), undefined],
  ['13/1/2027', undefined],
])('takes the typed day %s, or holds the order and says why', async (typed, day) => {
  const windowSelected = vi.fn();
  const { fixture, holdsOrder, page } = openStep(DeliveryTimesComponent, () => ({ options: [WINDOW], windowSelected, notesAdded: vi.fn() }), {
    offer_type: 'delivery',
    delivery_times: 'Now',
  });
  page.querySelector<HTMLElement>('[data-hook="future-date-button"]')!.click();
  await fixture.whenStable();
  const field = await vi.waitFor(() => page.querySelector<HTMLInputElement>('[data-hook="future-date-selector"] input')!);
  write(field, typed);
  write(field, typed, 'change');
  field.dispatchEvent(new Event('blur'));
  await fixture.whenStable();
  const starts = windowSelected.mock.calls.map(([window]) => (window as { start: string }).start.slice(0, 'yyyy-MM-ddTHH:mm'.length));
  expect(starts).toEqual(day ? [format(day, "yyyy-MM-dd'T'10:00")] : []);
  expect(holdsOrder()).toBe(!day);
  expect(page.textContent.includes(`Please choose a day from ${format(inAWeek(), 'M/d/yyyy')} to `)).toBe(!day);
});
