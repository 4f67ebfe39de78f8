/** Undefined for what is no address. The browser's own `URL.parse` and `URL.canParse` are missing on iOS 16. */
export function parseAddress(text: string, base?: string): URL | undefined {
  try {
    return new URL(text, base);
  } catch {
    return undefined;
  }
}
