/** A slow phone shows late what a tap has done, so people tap again. */
const SECOND_TAP_MS = 800;
const SAME_PLACE_PX = 30;

/** What a shopper can't take back with another tap. */
const WEIGHTY = ['Place Order', 'Logout'];

/**
 * A second tap was meant for what stood there at the first one. When another screen has come meanwhile with such a button in
 * that place, "Place Order" in that of "Proceed to Checkout" or "Logout" in that of "Back", it does nothing.
 */
export function ignoreSecondTaps(currentScreen: () => unknown): void {
  let last: { name: string; screen: unknown; time: number; x: number; y: number } | undefined;
  // Whoever types has seen where he is.
  document.addEventListener('keydown', () => (last = undefined), { capture: true });
  document.addEventListener(
    'click',
    event => {
      const button = event.target instanceof Element ? event.target.closest('a, button') : null;
      // Keys have no place, and scripts press what they mean.
      if (!button || event.detail === 0 || !event.isTrusted) return;
      const { clientX: x, clientY: y, timeStamp: time } = event;
      const name = button.getAttribute('aria-label') ?? button.textContent.trim();
      const screen = currentScreen();
      const isSoon = last !== undefined && time - last.time < SECOND_TAP_MS && Math.hypot(x - last.x, y - last.y) < SAME_PLACE_PX;
      if (isSoon && screen !== last!.screen && WEIGHTY.includes(name)) {
        event.preventDefault();
        event.stopImmediatePropagation();
      } else last = { name, screen, time, x, y };
    },
    { capture: true },
  );
}
