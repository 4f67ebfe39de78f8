/** Puts a text in the place of another one, which another tool has written or another file holds, and says so when that isn't there. */
export function replaceText(text: string, before: string, after: string, file: string): string {
  if (!text.includes(before)) throw new Error(`${file} has no ${before} to put something else in its place.`);
  return text.replace(before, () => after);
}
