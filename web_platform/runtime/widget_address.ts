/**
 * What the store front adds to the shop page's addresses, see `search_address.ts`: "/shop?product-id=5" and the routes of
 * its own frame. Write through `URLSearchParams`, which encodes, or encode each value.
 */
import { ADDITIONAL_PROPERTIES, decodeProductsQuery, propertyMember, SEARCH_KEYS, type SearchQuery } from './search_address';

/** Takes out everything that names a screen of the store front, so that the next one can be written. */
export function deleteScreenKeys(params: URLSearchParams): void {
  const keys = ['product-id', 'option-id', 'container-id', 'title', 'products-query', ...SEARCH_KEYS.map(({ key }) => key), ...ADDITIONAL_PROPERTIES];
  for (const key of keys) params.delete(key);
}

/** Writes what has a readable key of its own, one key per value. */
export function writeSearchQuery(params: URLSearchParams, query: SearchQuery): void {
  const append = (key: string, value: unknown) => {
    for (const item of [value].flat()) if (item != null && item !== '') params.append(key, String(item));
  };
  for (const { key, member } of SEARCH_KEYS) append(key, query[member]);
  for (const name of ADDITIONAL_PROPERTIES) append(name, query[propertyMember(name)]);
}

/** `encodeProductsQuery` for an address put together as text: encoded once, with "%" escaped for the readers, who decode twice. */
export function encodeProductsQueryOnce(query: SearchQuery): string {
  return encodeURIComponent(JSON.stringify(query).replaceAll('%', '%25'));
}

/**
 * Reads `query_params` or `nav_path` of the store front's own route, once the router has decoded it. The host's
 * address went into the route as it stood, so the texts inside are still encoded.
 */
export function decodeRouteRecord(text: string): unknown {
  try {
    return JSON.parse(text, (_, value: unknown) => (typeof value === 'string' ? decodeIfEncoded(value) : value));
  } catch {
    return decodeProductsQuery(text);
  }
}

export function decodeIfEncoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text; // a plain "100%"
  }
}
