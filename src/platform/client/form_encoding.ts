function isNested(value: unknown): value is object {
  // A date travels as text: its local day is what the shopper chose.
  return typeof value === 'object' && value !== null && !(value instanceof Date);
}

function pairs(name: string, value: unknown): string[] {
  if (Array.isArray(value)) return value.flatMap((item, index) => pairs(`${name}[${isNested(item) ? index : ''}]`, item));
  if (isNested(value)) return Object.entries(value).flatMap(([field, inner]) => pairs(`${name}[${field}]`, inner));
  return [`${encodeURIComponent(name)}=${encodeURIComponent(String(value ?? ''))}`];
}

/**
 * Writes a record as the API server reads it, in queries and in bodies: `address[city]=Rome&ids[]=1&ids[]=2`,
 * with the brackets percent-encoded. A missing value is sent empty; an empty list or record isn't sent.
 */
export function encodeForm(record: object): string {
  return Object.entries(record)
    .flatMap(([name, value]) => pairs(name, value))
    .join('&');
}
