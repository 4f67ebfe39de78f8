/**
 * The addresses that merchants link to: "/shop?category=Red&brand=A", "/shop?product-id=5".
 *
 * Deployers, elements and the store front's own history write them; the store front and the search page read them.
 * Write through `URLSearchParams`, which encodes, or encode each value.
 */

/** A product search as the API takes it. */
export type SearchQuery = Record<string, unknown>;

interface SearchKey {
  /** In the address. */
  key: string;
  /** In the query. */
  member: string;
  /** Every value of a repeated key counts. */
  isList?: true;
}

export const SEARCH_KEYS: readonly SearchKey[] = [
  { key: 'category', member: 'views', isList: true },
  { key: 'basic-category', member: 'basic_category', isList: true },
  { key: 'tags', member: 'tags', isList: true },
  { key: 'ov-query', member: 'text' },
  { key: 'group-id', member: 'filtered_group_id' },
  { key: 'banner-id', member: 'pb_id' },
];

/** Filters by a property of the product. The search page knows "brands" and "age" besides. */
export const ADDITIONAL_PROPERTIES: readonly string[] = [
  'basic_category',
  'brand',
  'country',
  'price_range',
  'region',
  'size',
  'state',
  'type',
  'varietal',
  'subtype',
  'content',
  'proof',
  'sales_divisions',
  'vintage',
];

export const propertyMember = (name: string) => `additional_properties[${name}][]`;

export const cleanValue = (text: string) => text.replaceAll('+', ' ');
export const cleanTitle = (text: string) => text.replace(/\+|_-/g, ' ');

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

/** The value of "products-query" for `URLSearchParams`, which encodes it a second time. */
export function encodeProductsQuery(query: SearchQuery): string {
  return encodeURIComponent(JSON.stringify(query));
}

/** The same for an address put together as text: encoded once, with "%" escaped for the readers, who decode twice. */
export function encodeProductsQueryOnce(query: SearchQuery): string {
  return encodeURIComponent(JSON.stringify(query).replaceAll('%', '%25'));
}

/** Reads the value once it is decoded, as `URLSearchParams` gives it; nothing when it holds no record. */
export function decodeProductsQuery(text: string): SearchQuery | undefined {
  try {
    const query: unknown = JSON.parse(decodeURIComponent(text));
    return typeof query === 'object' && query && !Array.isArray(query) ? (query as SearchQuery) : undefined;
  } catch {
    return undefined; // not a link of ours; the store front opens without it
  }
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
