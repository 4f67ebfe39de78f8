import { onceInWindow } from '../../web_platform/runtime/window_store';

export const PRODUCT_FAILED = 'This product could not be loaded.';

interface FailedPlace {
  element: HTMLElement;
  retry: () => void;
}

/** What failed together, because the line or the server was down, is tried again together. */
const failedPlaces = () =>
  onceInWindow('failed places', () => {
    const places = new Set<FailedPlace>();
    document.adoptedStyleSheets.push(styles());
    window.addEventListener('online', () => retryAll(places));
    return places;
  });

/** Says in the place of what could not be loaded that it is missing, and offers another try. `retry` makes room for what comes. */
export function failedPlace(text: string, retry: () => void): HTMLElement {
  const places = failedPlaces();
  const element = Object.assign(document.createElement('div'), { className: 'ov-failed-place' });
  const button = Object.assign(document.createElement('button'), { type: 'button', textContent: 'Try again' });
  button.addEventListener('click', () => retryAll(places));
  element.append(Object.assign(document.createElement('span'), { textContent: text }), button);
  places.add({ element, retry });
  return element;
}

function retryAll(places: Set<FailedPlace>): void {
  const all = [...places];
  places.clear();
  for (const { element, retry } of all) if (element.isConnected) retry();
}

/** Nothing of a page's own buttons reaches ours. */
function styles(): CSSStyleSheet {
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(`
    .ov-failed-place {
      display: grid; place-content: center; justify-items: center; gap: 12px; box-sizing: border-box; width: 100%; min-height: inherit; padding: 16px;
      border: 1px solid color-mix(in srgb, currentcolor 18%, transparent); border-radius: 6px; font-size: 14px; line-height: 20px; text-align: center;
    }
    .ov-failed-place > button {
      all: unset; box-sizing: border-box; min-height: 44px; padding: 0 16px; border: 1px solid currentcolor; border-radius: 22px; font-weight: 600; cursor: pointer;
    }
    .ov-failed-place > button:focus-visible { outline: 2px solid currentcolor; outline-offset: 2px; }
  `);
  return sheet;
}
