/** What closes on Escape by itself, before the panel around the page does. */
const CLOSES_FIRST = 'mat-dialog-container, .cdk-overlay-pane, [aria-modal="true"], [aria-haspopup][aria-expanded="true"]';

/** Hears Escape when nothing in this window has a use for it. */
export function onUnusedEscape(hear: () => void): void {
  let isUnused = false;
  // The key is looked at before anybody acts on it: afterwards what was open is gone.
  window.addEventListener('keydown', ({ key }) => (isUnused = key === 'Escape' && !document.querySelector(CLOSES_FIRST)), { capture: true });
  window.addEventListener('keydown', event => {
    if (isUnused && event.key === 'Escape' && !event.defaultPrevented) hear();
  });
}
