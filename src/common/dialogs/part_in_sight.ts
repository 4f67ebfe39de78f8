import { isMainWindow } from '../../platform/runtime/browser_checks';

const LEAST_PX = 120;

/**
 * A frame may be as long as the page around it, with only a part of it in sight. What floats in the frame stands there:
 * between `--ov-sight-top` and `--ov-sight-height` below it. On a page of its own neither is set. Wait for it before a dialog
 * opens, which takes the focus: the browser scrolls to wherever that is.
 */
export function findPartInSight(): Promise<void> {
  if (isMainWindow()) return Promise.resolve();
  const whole = document.body.appendChild(document.createElement('div'));
  whole.style.cssText = 'position: fixed; inset: 0; visibility: hidden; pointer-events: none';
  return new Promise(resolve => {
    const sight = new IntersectionObserver(([entry]) => {
      sight.disconnect();
      whole.remove();
      const { top, height } = entry!.intersectionRect;
      if (height >= LEAST_PX) {
        document.documentElement.style.setProperty('--ov-sight-top', `${top}px`);
        document.documentElement.style.setProperty('--ov-sight-height', `${height}px`);
      }
      resolve();
    });
    sight.observe(whole);
  });
}

/** For dialogs that elements open themselves: looks while the shopper still presses what opens them. */
export function keepDialogsInSight(): void {
  if (isMainWindow()) return;
  // A phone may also be turned with a dialog open.
  for (const name of ['pointerdown', 'keydown', 'resize']) window.addEventListener(name, () => void findPartInSight(), { capture: true, passive: true });
}
