import { parseAddress } from '../platform/runtime/parse_address';

const OPENABLE = ['http:', 'https:', 'mailto:', 'tel:'];

/** The absolute form of an address that content wants to open; undefined for one that could run something. */
export function openableAddress(address: unknown): string | undefined {
  const parsed = typeof address === 'string' ? parseAddress(address, document.baseURI) : undefined;
  return parsed && OPENABLE.includes(parsed.protocol) ? parsed.href : undefined;
}
