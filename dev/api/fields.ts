/**
 * Reads what a call sent. A form turns every value into text and drops empty lists, JSON keeps both;
 * whoever reads through these functions gets the same from either.
 */
export type Fields = Readonly<Record<string, unknown>>;

export function text(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean' ? String(value) : '';
}

export function number(value: unknown, otherwise = 0): number {
  const read = text(value).trim() === '' ? NaN : Number(value);
  return Number.isFinite(read) ? read : otherwise;
}

export function flag(value: unknown): boolean {
  return value === true || value === 'true' || value === 1 || value === '1';
}

export function record(value: unknown): Fields {
  return typeof value === 'object' && value !== null && !Array.isArray(value) ? (value as Fields) : {};
}

/** A single value counts as a list of one; an absent or empty one as an empty list. */
export function list(value: unknown): unknown[] {
  if (Array.isArray(value)) return value;
  return value === undefined || value === null || value === '' ? [] : [value];
}

/** The texts of a list. A list within it, as `brand[][]` gives, is a caller's mistake. */
export function texts(value: unknown): string[] {
  const items = list(value);
  if (items.some(item => typeof item === 'object' && item !== null)) throw new TypeError(`Not a list of texts: ${JSON.stringify(value)}`);
  return items.map(text).filter(item => item !== '');
}

/** The fields that the call names, each as text. */
export function textFields<Name extends string>(fields: Fields, names: readonly Name[]): Partial<Record<Name, string>> {
  const sent = names.filter(name => name in fields).map(name => [name, text(fields[name])]);
  return Object.fromEntries(sent) as Partial<Record<Name, string>>;
}
