import { describe, expect, it } from 'vitest';
import { gridEntries, pageLinks } from './result_page';

const SHOP = 'https://shop.example/shop?brand=A';

describe('pageLinks', () => {
  it.each([
    ['', true, undefined, '&skip=18'],
    ['&skip=18', true, '&skip=0', '&skip=36'],
    ['&skip=36', false, '&skip=18', undefined],
    ['&skip=5', true, '&skip=0', '&skip=23'],
  ])('at "%s" with products: %s', (offset, hasResults, previous, next) => {
    const link = (query?: string) => query && SHOP + query;
    expect(pageLinks(SHOP + offset, hasResults)).toEqual({ previous: link(previous), next: link(next) });
  });
});

describe('gridEntries', () => {
  it.each([
    [18, 0, []],
    [18, 1, [6]],
    [18, 2, [6, 13]],
    [18, 4, [6, 13, 20]],
    [5, 1, []],
  ])('puts among %i products with %i banners a slider at %o', (products, banners, places) => {
    const entries = gridEntries(Array(products).fill({}), Array(banners).fill({}));
    expect(entries.flatMap(({ type }, index) => (type === 'promoBanner' ? [index] : []))).toEqual(places);
  });
});
