import { focusPlace } from './kept_focus';

/**
 * What was pressed went with the screen before: keys and screen readers go on from the top of the new one. Whoever is busy
 * outside of `place`, where the screens stand, stays there.
 */
export function focusNewScreen(screen: HTMLElement, place: HTMLElement): void {
  const { activeElement, body } = document;
  if (!document.hasFocus()) return;
  if (activeElement && activeElement !== body && !place.contains(activeElement)) return;
  focusPlace(screen);
}
