const OURS = '[ng-version], .cdk-overlay-container';
/** A slow phone shows late what a tap has done, so people tap again. */
const SECOND_TAP_MS = 800;
const SAME_PLACE_PX = 30;

/**
 * A second tap was meant for what stood there at the first one. When another button has come in its place meanwhile, such as
 * "Place Order" in that of "Proceed to Checkout", it does nothing.
 */
export function ignoreSecondTaps(): void {
  let last: { button: Element; name: string; time: number; x: number; y: number } | undefined;
  const isGone = (button: Element) => !button.isConnected || button.getClientRects().length === 0;

  document.addEventListener(
    'click',
    event => {
      const button = event.target instanceof Element ? event.target.closest('a, button') : null;
      // Keys have no place, and scripts press what they mean.
      if (!button?.closest(OURS) || event.detail === 0 || !event.isTrusted) return;
      const { clientX: x, clientY: y, timeStamp: time } = event;
      const name = nameOf(button);
      const isMeantForLast =
        last && time - last.time < SECOND_TAP_MS && Math.hypot(x - last.x, y - last.y) < SAME_PLACE_PX && name !== last.name && isGone(last.button);
      if (!isMeantForLast) {
        last = { button, name, time, x, y };
        return;
      }
      event.preventDefault();
      event.stopImmediatePropagation();
    },
    { capture: true },
  );
}

const nameOf = (button: Element) => button.getAttribute('aria-label') ?? button.textContent.trim();
