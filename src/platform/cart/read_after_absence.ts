import type { CartManager } from './cart_manager';

/** An absence that is shorter, as for a glance at a message, changes no cart elsewhere. */
const ABSENCE_MS = 30_000;

/** Calls back when the shopper looks at the page again after a while, until the answer is called. */
export function afterAbsence(act: () => void): () => void {
  let leftAt = Infinity;
  const look = () => {
    const isOver = Date.now() - leftAt >= ABSENCE_MS;
    leftAt = document.visibilityState === 'hidden' ? Date.now() : Infinity;
    if (isOver) act();
  };
  document.addEventListener('visibilitychange', look);
  return () => document.removeEventListener('visibilitychange', look);
}

/**
 * A page may stay open for days, while its customer buys on another device. Every save carries the whole cart, so whoever
 * comes back and adds a bottle would put back what was bought, and delete what was added there. It is read at once: whoever finds
 * "Buy" on the screen may press it.
 */
export function readAfterAbsence(manager: CartManager): void {
  afterAbsence(() => void manager.readAgain());
}
