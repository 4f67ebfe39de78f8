/** Where the shop page shows the same search with one filter more or less: always on its first page. */
import { decodeProductsQuery, encodeProductsQuery, type SearchQuery } from '../../../../web_platform/runtime/search_address';
import { queryEntry, type SearchFilterValue } from './search_filter';

/** For a list that shows all groups at once: gives up this value alone. */
export function filterAddress(page: string, filter: SearchFilterValue): string {
  return rewrite(page, params => {
    const [key, value] = queryEntry(filter);
    if (filter.active) {
      giveUpValue(params, key, value);
      giveUpInQuery(params, key, value);
    } else if (key === 'list_name' && params.get(key)) params.set(key, value);
    else params.append(key, value);
  });
}

/** For the list of one group on a narrow screen: gives up the whole group. */
export function narrowFilterAddress(page: string, filter: SearchFilterValue): string {
  return rewrite(page, params => {
    const [key, value] = queryEntry(filter);
    if (filter.active) {
      params.delete(key);
      giveUpInQuery(params, key);
    } else params.append(key, value);
  });
}

/** A page that was reached from the front page may hold the value in its whole query. */
function giveUpInQuery(params: URLSearchParams, key: string, value?: string): void {
  const query = decodeProductsQuery(params.get('products-query') ?? '');
  if (!query) return;
  const isGivenUp = (given: unknown) => value === undefined || String(given).toLowerCase() === value.toLowerCase();
  const rest = (record: SearchQuery) =>
    Object.fromEntries(
      Object.entries(record).flatMap(([name, given]) => {
        if (name !== key && name !== `${key}[]`) return [[name, given]];
        const kept = [given].flat().filter(each => !isGivenUp(each));
        return kept.length ? [[name, kept]] : [];
      }),
    );
  const { additional_properties, ...others } = rest(query);
  const properties = rest((additional_properties ?? {}) as SearchQuery);
  const left = { ...others, ...(Object.keys(properties).length && { additional_properties: properties }) };
  if (Object.keys(left).length) params.set('products-query', encodeProductsQuery(left));
  else params.delete('products-query');
}

function rewrite(page: string, change: (params: URLSearchParams) => void): string {
  const address = new URL(page);
  change(address.searchParams);
  address.searchParams.delete('skip');
  address.searchParams.delete('limit');
  return address.href;
}

/** Links spell a value in any letter case. */
function giveUpValue(params: URLSearchParams, key: string, value: string): void {
  const values = params.getAll(key).map(text => text.toLowerCase());
  params.delete(key);
  if (values.length === 1) return;
  const given = values.indexOf(value.toLowerCase());
  values.filter((_, index) => index !== given).forEach(text => params.append(key, text));
}
