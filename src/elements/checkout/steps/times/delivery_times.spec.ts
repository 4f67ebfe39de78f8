import { expect, it, vi } from 'vitest';
import { openStep } from '../step_harness.testing';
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
