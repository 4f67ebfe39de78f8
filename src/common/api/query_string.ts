export type Parameters = Record<string, unknown>;

/** Nested parameters in the bracketed form that the API reads: `ids[]=1&ids[]=2&address[lat]=40.7`. */
export function encodeUrlRequestParams(parameters: Parameters | undefined): string {
  return Object.entries(parameters ?? {})
    .flatMap(([key, value]) => buildParams(key, value))
    .join('&');
}

function buildParams(key: string, value: unknown): string[] {
  if (value === null) return [];
  if (Array.isArray(value)) {
    const list = key.replace(/\[\]$/, '');
    return value.flatMap((item: unknown, index) => buildParams(`${list}[${isRecord(item) ? index : ''}]`, item));
  }
  if (isRecord(value)) return Object.entries(value).flatMap(([name, member]) => buildParams(`${key}[${name}]`, member));
  return [`${encodeURIComponent(key)}=${encodeURIComponent(value === undefined ? '' : String(value))}`];
}

function isRecord(value: unknown): value is Parameters {
  return typeof value === 'object' && value !== null && !(value instanceof Date);
}
