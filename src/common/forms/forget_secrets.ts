/** What opens an account, or is worth money. The fields of a card are the gateway's, see `NewPaymentMethodForm`. */
const SECRETS = '[type=password], [autocomplete=one-time-code], [name=gift_code]';

/** No form keeps a secret when its page is left: the browser may bring that back as it was, to whoever presses "Back". */
export function forgetSecretsOnLeaving(): void {
  window.addEventListener('pagehide', forgetSecrets);
}

/** Also for what only looks left, such as a panel that is closed: it may be opened again as it was. */
export function forgetSecrets(): void {
  for (const field of document.querySelectorAll<HTMLInputElement>(SECRETS)) {
    if (!field.value || !isOurs(field)) continue;
    field.value = '';
    field.dispatchEvent(new Event('input', { bubbles: true }));
  }
}

/** Fields of the merchant's own forms are not. */
export function isOurs(element: Element | null): boolean {
  return element !== null && (element.localName.startsWith('ov-') || isOurs(element.parentElement));
}
