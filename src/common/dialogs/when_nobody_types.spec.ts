import { expect, it, vi } from 'vitest';
import { whenNobodyTypes } from './when_nobody_types';

it('keeps what opens unasked waiting while somebody types', async () => {
  vi.useFakeTimers();
  document.body.innerHTML = '<input>';
  const field = document.querySelector('input')!;
  field.focus();
  const open = vi.fn();
  void whenNobodyTypes().then(open);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(open).not.toHaveBeenCalled();
  field.blur();
  await vi.advanceTimersByTimeAsync(1000).finally(() => vi.useRealTimers());
  expect(open).toHaveBeenCalled();
});
