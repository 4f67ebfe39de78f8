import { openLayer } from '../../platform/runtime/layers';

const DIALOGS = 'mat-dialog-container';

/** Has a phone's Back close each dialog, whoever opens it. Their code comes with the first one, so this watches the page. */
export function keepDialogsAsLayers(): void {
  const layers = new Map<Element, () => void>();
  const look = () => {
    for (const dialog of document.querySelectorAll(DIALOGS)) if (!layers.has(dialog)) layers.set(dialog, openLayer(pressEscape));
    for (const [dialog, leave] of layers) {
      if (dialog.isConnected) continue;
      leave();
      layers.delete(dialog);
    }
  };
  const waiting = new MutationObserver(() => {
    const overlays = document.querySelector('.cdk-overlay-container');
    if (!overlays) return;
    waiting.disconnect();
    new MutationObserver(look).observe(overlays, { childList: true, subtree: true });
    look();
  });
  waiting.observe(document.body, { childList: true });
}

/** The dialogs know which of them is uppermost, and which may not be dismissed. */
function pressEscape(): void {
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', keyCode: 27, bubbles: true }));
}
