import { expect, it, vi } from 'vitest';
import { whenNobodyTypes } from './when_nobody_types';

it.each([
  ['<input>', false],
  ['<input type="checkbox">', true],
  ['<div class="ov-card-form"><iframe></iframe></div>', false],
  // A whole shop in a frame keeps the focus once somebody has pressed anything in it.
  ['<iframe></iframe>', true],
  ['<div id="orvalia-container" class="opened"><iframe></iframe></div>', false],
])('what opens unasked beside %s with the focus opens at once: %s', async (markup, opensAtOnce) => {
  vi.useFakeTimers();
  document.body.innerHTML = markup;
  const field = document.querySelector<HTMLElement>('input, iframe')!;
  field.tabIndex = 0;
  field.focus();
  const open = vi.fn();
  void whenNobodyTypes().then(open);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(open).toHaveBeenCalledTimes(opensAtOnce ? 1 : 0);
  field.blur();
  await vi.advanceTimersByTimeAsync(1000).finally(() => vi.useRealTimers());
  expect(open).toHaveBeenCalled();
});
