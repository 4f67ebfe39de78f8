/** Where the shop page shows the same search with one filter more or less. */
import { decodeProductsQuery, encodeProductsQuery, propertyMember, type SearchQuery } from '../../../platform/runtime/search_address';
import { searchAnew } from '../search/result_page';
import { queryEntry, type SearchFilterValue } from './search_filter';

/** For a list that shows all groups at once: gives up this value alone. */
export function filterAddress(page: string, filter: SearchFilterValue): string {
  return searchAnew(page, params => {
    const [key, value] = queryEntry(filter);
    if (filter.active) {
      const wasInQuery = giveUpInQuery(params, key, value);
      giveUpValue(params, key, value, wasInQuery);
    } else if (key === 'list_name' && params.get(key)) params.set(key, value);
    else params.append(key, value);
  });
}

/** For the list of one group on a narrow screen: gives up the whole group. */
export function narrowFilterAddress(page: string, filter: SearchFilterValue): string {
  return searchAnew(page, params => {
    const [key, value] = queryEntry(filter);
    if (filter.active) {
      params.delete(key);
      giveUpInQuery(params, key);
    } else params.append(key, value);
  });
}

/** A page that was reached from the front page may hold the value in its whole query. True when it did. */
function giveUpInQuery(params: URLSearchParams, key: string, value?: string): boolean {
  const query = decodeProductsQuery(params.get('products-query') ?? '');
  if (!query) return false;
  let wasGiven = false;
  const members = [key, `${key}[]`, propertyMember(key)];
  const isGivenUp = (given: unknown) => value === undefined || String(given).toLowerCase() === value.toLowerCase();
  const rest = (record: SearchQuery) =>
    Object.fromEntries(
      Object.entries(record).flatMap(([name, given]) => {
        if (!members.includes(name)) return [[name, given]];
        const values = [given].flat();
        const kept = values.filter(each => !isGivenUp(each));
        wasGiven ||= kept.length < values.length;
        return kept.length ? [[name, kept]] : [];
      }),
    );
  const { additional_properties, ...others } = rest(query);
  const properties = rest((additional_properties ?? {}) as SearchQuery);
  const left = { ...others, ...(Object.keys(properties).length && { additional_properties: properties }) };
  if (Object.keys(left).length) params.set('products-query', encodeProductsQuery(left));
  else params.delete('products-query');
  return wasGiven;
}

/** Links spell a value in any letter case. The only one is the value, however it is spelled, unless that stood elsewhere. */
function giveUpValue(params: URLSearchParams, key: string, value: string, stoodElsewhere: boolean): void {
  const values = params.getAll(key).map(text => text.toLowerCase());
  params.delete(key);
  if (values.length === 1 && !stoodElsewhere) return;
  const given = values.indexOf(value.toLowerCase());
  values.filter((_, index) => index !== given).forEach(text => params.append(key, text));
}
