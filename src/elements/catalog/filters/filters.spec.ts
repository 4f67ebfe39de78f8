import { describe, expect, it } from 'vitest';
import { encodeProductsQuery, type SearchQuery } from '../../../platform/runtime/search_address';
import { filterAddress, narrowFilterAddress } from './filter_address';
import { getChangeTitles, toggleFilter, transformFiltersToParams, type SearchFilterValue } from './search_filter';

const SHOP = 'https://shop.example/shop';
const value = (key: string, text: string, active = false): SearchFilterValue => ({ display: `The ${text}`, count: 3, active, query: { [key]: text } });
const whole = (query: object) => new URLSearchParams({ 'products-query': encodeProductsQuery(query as SearchQuery) }).toString();
const brand = 'additional_properties[brand][]';

describe('addresses of filters', () => {
  it.each([
    ['?brand=A&brand=B&skip=18', value('brand', 'A', true), '?brand=b', ''],
    ['?brand=A&order=name+asc', value('brand', 'A', true), '?order=name+asc', '?order=name+asc'],
    ['?products-query=x&limit=5', value('brand', 'A', true), '?products-query=x', '?products-query=x'],
    [
      `?${whole({ views: 'red', additional_properties: { brand: ['A', 'B'] } })}`,
      value('brand', 'A', true),
      `?${whole({ views: 'red', additional_properties: { brand: ['B'] } })}`,
      `?${whole({ views: 'red' })}`,
    ],
    [`?${whole({ [brand]: ['A'] })}&brand=B`, value('brand', 'A', true), '?brand=b', ''],
    [`?${whole({ basic_category: 'red' })}&title=Red`, value('basic_category', 'red', true), '?title=Red', '?title=Red'],
    ['?brand=B', value('brand', 'A & C'), '?brand=B&brand=A+%26+C', '?brand=B&brand=A+%26+C'],
    ['?list_name=stored_items', value('list_name', 'favorites'), '?list_name=favorites', '?list_name=stored_items&list_name=favorites'],
  ])('from %s', (page, filter, wide, narrow) => {
    expect(filterAddress(SHOP + page, filter)).toBe(SHOP + wide);
    expect(narrowFilterAddress(SHOP + page, filter)).toBe(SHOP + narrow);
  });
});

describe('queries of filters', () => {
  const favorites = value('customer_favorites', 'yes', true);

  it('come from the active values', () => {
    const values = [value('brand', 'A', true), value('brand', 'B'), value('brand', 'C', true), favorites, value('list_name', 'Party', true)];
    expect(transformFiltersToParams([{ display: 'All', values }])).toEqual({ [brand]: ['A', 'C'], customer_favorites: 'true', list_name: 'Party' });
  });

  it.each([
    [value('brand', 'A'), { [brand]: ['B'] }, { [brand]: ['B', 'A'] }],
    [value('brand', 'B'), { [brand]: ['B'] }, { [brand]: [] }],
    [favorites, { customer_favorites: 'true', [brand]: ['B'] }, { [brand]: ['B'] }],
    [value('customer_purchased_products', 'yes'), {}, { customer_purchased_products: 'true' }],
  ])('change with a choice', (filter, params, expected) => {
    const query = { text: 'red', customer_favorites: 'true' };
    const changed = toggleFilter(filter, params, query);
    expect(changed.params).toEqual(expected);
    expect(changed.query).toEqual(filter === favorites ? { text: 'red' } : query);
  });

  it.each([
    [value('brand', 'A'), { title: 'A', type: 'filter-added', id: 'A' }],
    [favorites, { title: 'The yes', type: 'filter-removed', id: 'customer_favorites' }],
    [value('list_name', 'Party'), { title: 'Party', type: 'filter-added', id: 'list_name' }],
  ])('are told to the host', (filter, change) => {
    expect(getChangeTitles(filter)).toEqual(change);
  });
});
