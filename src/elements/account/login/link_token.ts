const KEPT_AS = 'ovPasswordToken';

/**
 * The token of a mail's link lets anybody who reads it choose the next password, and a page's address is read by many:
 * trackers, the sites that its links lead to, whoever looks at the screen. So it leaves the address as soon as the page has
 * passed it on. The entry in the browser's history keeps it, for a phone that loads the page anew after a look at the mail.
 */
export function takeTokenFromAddress(token: unknown): void {
  if (typeof token !== 'string' || !token) return;
  const address = new URL(window.location.href);
  for (const [name, value] of [...address.searchParams]) if (value === token) address.searchParams.delete(name);
  for (const part of ['pathname', 'hash'] as const) address[part] = address[part].replace(encodeURIComponent(token), '');
  if (address.href === window.location.href) return;
  const state = (window.history.state ?? {}) as object;
  window.history.replaceState({ ...state, [KEPT_AS]: token }, '', address);
}

export function tokenOfThisEntry(): string | undefined {
  return (window.history.state as Record<string, string> | null)?.[KEPT_AS];
}
