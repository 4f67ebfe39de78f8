import { describe, expect, it } from 'vitest';
import { encodeProductsQuery, SearchUrlTranslator } from './search_address';

const SHOP = 'https://shop.example/shop';
const translate = (query: string) => new SearchUrlTranslator(`${SHOP}?${query}`).translate();
const brand = 'additional_properties[brand][]';

describe('SearchUrlTranslator', () => {
  it.each<[string, [title: string, query: object][]]>([
    ['skip=18&utm=1', []],
    ['category=red&category=white', [['red', { 'views[]': ['red', 'white'] }]]],
    ['category=', [['', { 'views[]': '' }]]],
    ['ov-query=pinot%2Bnoir', [['pinot noir', { text: 'pinot noir' }]]],
    ['ov-query=pinot+noir', [['pinot noir', { text: 'pinot noir' }]]],
    ['brand=A&brand=B', [['A', { [brand]: ['A'] }], ['B', { [brand]: ['A', 'B'] }]]], // prettier-ignore
    ['brand=A&category=red&title=Summer_-Picks', [['Summer Picks', { 'views[]': 'red' }], ['A', { 'views[]': 'red', [brand]: ['A'] }]]], // prettier-ignore
    ['pb-id=2&banner-id=1', [['1', { pb_id: '1' }], ['2', { pb_id: '2' }]]], // prettier-ignore
    ['list_name=Party&customer_favorites=true&age=12', [
      ['12', { 'additional_properties[age][]': ['12'] }],
      ['My Favorites', { 'additional_properties[age][]': ['12'], customer_favorites: 'true' }],
      ['Party', { 'additional_properties[age][]': ['12'], customer_favorites: 'true', list_name: 'Party' }],
    ]], // prettier-ignore
    ['customer_purchased_products=true', [['Past Purchases', { customer_purchased_products: 'true' }]]],
    ['products-query=%7Bbroken&category=red', [['red', { 'views[]': 'red' }]]],
  ])('reads the steps of %s', (query, steps) => {
    expect(translate(query).map(step => [step.title, step.query])).toEqual(steps);
  });

  it('leads back to each step and keeps what belongs to the page', () => {
    const steps = translate('brand=A&order=price+desc&brand=B&skip=18&customer_purchased_products=true&title=Gifts');
    const outside = 'order=price+desc&skip=18&title=Gifts';
    expect(steps.map(({ url }) => url)).toEqual([
      `${SHOP}?brand=A&${outside}`,
      `${SHOP}?brand=A&brand=B&${outside}`,
      `${SHOP}?brand=A&brand=B&customer_purchased_products=true&${outside}`,
    ]);
    expect(steps[0]!.baseUrl).toBe(`${SHOP}?order=price+desc&skip=18&customer_purchased_products=true&title=Gifts`);
  });

  it('takes a whole query for one step', () => {
    const address = new URLSearchParams({
      category: 'beer',
      'products-query': encodeProductsQuery({ views: ['red'], additional_properties: { brand: ['A', 'B'] }, text: '', price: { to: 20 } }),
      style: 'list',
    });
    const [step, ...others] = translate(address.toString());
    expect(others).toEqual([]);
    expect(step).toMatchObject({ title: 'Filtered Results', query: { 'views[]': 'red', [brand]: ['A', 'B'], 'price[to]': 20 } });
    expect(step!.searchParams.get(brand)).toBe('A,B');
    expect(new URL(step!.url).searchParams.getAll(brand)).toEqual(['A', 'B']);
    expect(new URL(step!.url).search).toMatch(/&style=list$/);
  });

  it('narrows a whole query by the filters that were chosen after it', () => {
    const query = encodeProductsQuery({ basic_category: 'red', additional_properties: { brand: ['A'] } });
    const whole = new URLSearchParams({ 'products-query': query });
    const steps = translate(`${whole}&country=Italy&brand=B&title=Red+Wine`);
    expect(steps.map(step => step.title)).toEqual(['Red Wine', 'Italy', 'B']);
    expect(steps[2]!.query).toEqual({ basic_category: 'red', [brand]: ['A', 'B'], 'additional_properties[country][]': ['Italy'] });
    expect(steps[1]!.url).toBe(`${SHOP}?${whole}&country=Italy&title=Red+Wine`);
    expect(steps[0]!.baseUrl).toBe(`${SHOP}?${whole}&title=Red+Wine`);
  });
});
