import { retryAll, retryWithOthers } from './retry_together';

export const PRODUCT_FAILED = 'This product could not be loaded.';

/** For an element's place while no component is there to say it. Components use `<ov-load-failed>`. */
export function failedPlace(retry: () => void, text = PRODUCT_FAILED): HTMLElement {
  const button = Object.assign(document.createElement('button'), { type: 'button', textContent: 'Try again' });
  button.style.cssText = 'all: unset; padding: 12px 16px; border: 1px solid; border-radius: 8px; font-weight: 600; cursor: pointer; outline: revert';
  button.addEventListener('click', retryAll);
  const place = document.createElement('div');
  place.setAttribute('role', 'alert');
  place.style.cssText =
    'display: grid; place-items: center; gap: 12px; padding: 16px; border-radius: 8px; background: #f6f6f6; color: #444; text-align: center';
  place.append(text, button);
  retryWithOthers(() => {
    place.remove();
    retry();
  });
  return place;
}
