import { parseAddress } from '../platform/runtime/parse_address';

const OPENABLE = ['http:', 'https:', 'mailto:', 'tel:', 'sms:', 'whatsapp:'];

/** The absolute form of an address that content wants to open; undefined for one that could run something. */
export function openableAddress(address: unknown): string | undefined {
  const parsed = typeof address === 'string' ? parseAddress(address, document.baseURI) : undefined;
  return parsed && OPENABLE.includes(parsed.protocol) ? parsed.href : undefined;
}

/** Shows a page of content's choice in a window of its own. By another name content could reach our frames. */
export function openWindow(address: string): void {
  const target = openableAddress(address);
  if (target) window.open(target, '_blank', 'noopener');
}
