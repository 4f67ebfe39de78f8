/** Undefined for what is no address. The browser's own `URL.parse` and `URL.canParse` are missing on iOS 16. */
export function parseAddress(text: string, base?: string): URL | undefined {
  try {
    return new URL(text, base);
  } catch {
    return undefined;
  }
}

/** Of a store's site, as somebody has typed it into the record: often without "https://". */
export const parseSite = (recorded: string | undefined) => parseAddress((recorded ?? '').trim().replace(/^(?!https?:)(?:\/\/)?/i, 'https://'));

/** Nobody means a page of his own site by "www.winery.example". */
export const withScheme = (written: string) => written.replace(/^\s*(?=www\.)/i, 'https://');
