/**
 * Whether two ids, or other plain values of the server, mean the same: forms and attributes turn numbers into text.
 * Two absent ids are the same.
 */
export function sameId(one: unknown, other: unknown): boolean {
  if (one == null || other == null) return one == null && other == null;
  return String(one) === String(other);
}
