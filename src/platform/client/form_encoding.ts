function isNested(value: unknown): value is object {
  // A date travels as text: its local day is what the shopper chose.
  return typeof value === 'object' && value !== null && !(value instanceof Date);
}

function pairs(name: string, value: unknown, omitsNull: boolean): string[] {
  if (value === null && omitsNull) return [];
  if (Array.isArray(value)) {
    // A search names its lists "additional_properties[brand][]" from the start.
    const list = name.replace(/\[\]$/, '');
    return value.flatMap((item, index) => pairs(`${list}[${isNested(item) ? index : ''}]`, item, omitsNull));
  }
  if (isNested(value)) return Object.entries(value).flatMap(([field, inner]) => pairs(`${name}[${field}]`, inner, omitsNull));
  return [`${encodeURIComponent(name)}=${encodeURIComponent(String(value ?? ''))}`];
}

/**
 * Writes a record as the API server reads it, in queries and in bodies: `address[city]=Rome&ids[]=1&ids[]=2`,
 * with the brackets percent-encoded. A missing value is sent empty; an empty list or record isn't sent.
 */
export function encodeForm(record: object, { omitsNull = false } = {}): string {
  return Object.entries(record)
    .flatMap(([name, value]) => pairs(name, value, omitsNull))
    .join('&');
}
