/** Small questions about values that page modules ask everywhere. A number or a truth value counts as blank. */

/** `format('{0} - {1}', ['9 AM', '5 PM'])`. A placeholder without an argument stays. */
export function format(text: string, values: readonly unknown[]): string {
  return text.replace(/\{(\d+)\}/g, (placeholder, key: string) => (Object.hasOwn(values, key) ? String(values[Number(key)]) : placeholder));
}

/** All leaf values of a nested record or list. */
export function flattenObj(value: unknown): unknown[] {
  return isStructure(value) ? Object.values(value).flatMap(flattenObj) : [value];
}

/** With `oneLevel`, a record that holds an empty list is not blank; without it, a list of empty lists is. */
export function isObjectBlank(value: unknown, oneLevel?: boolean): boolean {
  if (value == null || value === '' || typeof value === 'number' || typeof value === 'boolean') return true;
  if (!isStructure(value)) return false;
  const { length } = value as { length?: unknown };
  if (oneLevel && typeof length === 'number' && length >= 0) return length === 0;
  return !(oneLevel ? Object.values(value) : flattenObj(value)).some(Boolean);
}

export function isBlank(value: unknown): boolean {
  return isObjectBlank(value, true);
}

export function isPresent(value: unknown): boolean {
  return !isBlank(value);
}

export function contains<Item>(list: readonly Item[], element: unknown): boolean {
  return list.some(item => item === element);
}

function isStructure(value: unknown): value is object {
  return typeof value === 'object' && value !== null;
}
