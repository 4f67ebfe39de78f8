/** For texts that may have been encoded once too often or not at all, such as a plain "100%". */
export function decodeIfEncoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
