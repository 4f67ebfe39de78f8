const OPENABLE = ['http:', 'https:', 'mailto:', 'tel:'];

/** The absolute form of an address that content wants to open; undefined for one that could run something. */
export function openableAddress(address: unknown): string | undefined {
  if (typeof address !== 'string' || !URL.canParse(address, document.baseURI)) return undefined;
  const { protocol, href } = new URL(address, document.baseURI);
  return OPENABLE.includes(protocol) ? href : undefined;
}
