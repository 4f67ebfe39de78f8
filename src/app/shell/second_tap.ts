import { effect } from '@angular/core';

/** Nobody reads a new screen and aims at its buttons in less. */
const READING_MS = 800;
const SAME_PLACE_PX = 30;

/** Templates mark with it what a shopper can't take back with another tap: a button, or the bar around it. */
const WEIGHTY = '[data-weighty]';

/**
 * A slow phone shows late what a tap has done, so people tap again. The second tap was meant for what stood there at the first
 * one. When another screen has just come with such a button in that place, "Place Order" in that of "Proceed to Checkout" or
 * "Logout" in that of "Back", it does nothing.
 */
export function ignoreSecondTaps(currentScreen: () => unknown): void {
  let last: { screen: unknown; x: number; y: number } | undefined;
  let shownAt = 0;
  effect(() => {
    currentScreen();
    shownAt = performance.now();
  });
  // Whoever types has seen where he is.
  document.addEventListener('keydown', () => (last = undefined), { capture: true });
  document.addEventListener(
    'click',
    event => {
      const button = event.target instanceof Element ? event.target.closest('a, button') : null;
      // Keys have no place, and scripts press what they mean.
      if (!button || event.detail === 0 || !event.isTrusted) return;
      const { clientX: x, clientY: y, timeStamp: time } = event;
      const screen = currentScreen();
      const isSoon = last !== undefined && time - shownAt < READING_MS && Math.hypot(x - last.x, y - last.y) < SAME_PLACE_PX;
      if (isSoon && screen !== last!.screen && button.closest(WEIGHTY)) {
        event.preventDefault();
        event.stopImmediatePropagation();
      } else last = { screen, x, y };
    },
    { capture: true },
  );
}
