/** The nonce by which a page with a strict Content-Security-Policy knows its own scripts. What we add to the page carries it, too. */
export function pageNonce(): string {
  return document.querySelector<HTMLScriptElement>('script[nonce]')?.nonce ?? '';
}
