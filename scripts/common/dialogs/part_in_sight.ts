import { isMainWindow } from '../../../web_platform/runtime/browser_checks';

const LEAST_PX = 120;

/**
 * A frame may be as long as the page around it, with only a part of it in sight. What floats in the frame stands there:
 * between `--ov-sight-top` and `--ov-sight-height` below it. On a page of its own neither is set.
 */
export function findPartInSight(): void {
  if (isMainWindow()) return;
  const whole = document.body.appendChild(document.createElement('div'));
  whole.style.cssText = 'position: fixed; inset: 0; visibility: hidden; pointer-events: none';
  const sight = new IntersectionObserver(([entry]) => {
    sight.disconnect();
    whole.remove();
    const { top, height } = entry!.intersectionRect;
    if (height < LEAST_PX) return;
    document.documentElement.style.setProperty('--ov-sight-top', `${top}px`);
    document.documentElement.style.setProperty('--ov-sight-height', `${height}px`);
  });
  sight.observe(whole);
}

/** Looks again whenever a dialog opens, whoever opens it. */
export function keepDialogsInSight(overlays: HTMLElement): void {
  if (!isMainWindow()) new MutationObserver(findPartInSight).observe(overlays, { childList: true });
}
