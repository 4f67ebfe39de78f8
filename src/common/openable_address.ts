import { parseAddress, parseSite, withScheme } from '../platform/runtime/parse_address';

const OPENABLE = ['http:', 'https:', 'mailto:', 'tel:', 'sms:', 'whatsapp:'];

/** The absolute form of an address that content wants to open; undefined for one that could run something. */
export function openableAddress(address: unknown): string | undefined {
  const parsed = typeof address === 'string' ? parseAddress(withScheme(address), document.baseURI) : undefined;
  return parsed && OPENABLE.includes(parsed.protocol) ? parsed.href : undefined;
}

/** The same for a site that somebody has typed into a record: "zoom.us/j/7" is no page of the shop. */
export function openableSite(recorded: string | undefined): string | undefined {
  return openableAddress(/^\s*(?:\/|[a-z]+:)/i.test(recorded ?? '') ? recorded : parseSite(recorded)?.href);
}

/** Shows a page of content's choice in a window of its own. By another name content could reach our frames. */
export function openWindow(address: string): void {
  const target = openableAddress(address);
  if (target) window.open(target, '_blank', 'noopener');
}
