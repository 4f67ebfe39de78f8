import { effect, signal, type Signal } from '@angular/core';

const LONGEST_WAIT_MS = 200;

/**
 * How many of a long list to draw by now: some at once, the others one after the other while the browser has nothing
 * else to do, so that no key and no touch waits for all of them.
 */
export function oneAfterAnother(total: () => number, atOnce: number): Signal<number> {
  const count = signal(atOnce);
  effect(() => {
    if (count() < total()) whenIdle(() => count.update(drawn => drawn + 1));
  });
  return count.asReadonly();
}

/** Acts in the first pause of the page's thread. */
export function whenIdle(act: () => void): void {
  if ('requestIdleCallback' in window) requestIdleCallback(act, { timeout: LONGEST_WAIT_MS });
  else setTimeout(act);
}
