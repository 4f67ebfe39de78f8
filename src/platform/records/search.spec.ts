import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { SarvikClient } from '../client/sarvik';
import { Search } from './search';

interface Page {
  subject: unknown[];
  skip?: number;
  limit?: number;
  answer: (response: object) => void;
  fail: (reason: unknown) => void;
}

let pages: Page[];

beforeEach(() => {
  pages = [];
  const paged = (...subject: unknown[]) => {
    const page = { subject } as Page;
    const request = {
      skip: (skip: number) => (Object.assign(page, { skip }), request),
      limit: (limit: number) => (Object.assign(page, { limit }), request),
      on: () => (pages.push(page), new Promise((answer, fail) => Object.assign(page, { answer, fail }))),
    };
    return request;
  };
  const getAdditionalProperties = vi.fn(() => Promise.resolve({ result: 0, data: { additional_properties: { brand: [] } } }));
  window.Sarvik = {
    merchants: { search: paged },
    products: { search: paged, related: paged, by_barcode: paged, getAdditionalProperties },
  } as unknown as SarvikClient;
});

const products = (count: number, first = 0) => Array.from({ length: count }, (_, index) => ({ id: first + index }));
const settle = () => new Promise(resolve => setTimeout(resolve));

describe('Search', () => {
  it('reads page after page until one is empty', async () => {
    const search = new Search('101', { text: 'rye' });
    const ends: boolean[] = [];
    for (const count of [20, 5, 0]) {
      const both = Promise.all([search.getItems(), search.getItems()]);
      pages.at(-1)!.answer({ result: 0, data: { products: products(count).map(product => ({ product })) } });
      ends.push((await both)[0]);
    }
    expect(ends).toEqual([false, false, true]);
    expect(pages.map(({ skip, limit, subject }) => [skip, limit, subject[0]])).toEqual([
      [0, 20, '101'],
      [20, 20, '101'],
      [40, 20, '101'],
    ]);
    expect(search.getResults()).toHaveLength(25);
    expect(await search.getItems()).toBe(true);
  });

  it('keeps the answer to a barcode that has no related products', async () => {
    const search = new Search({ merchant: 101, barcode: '0850' }, ['pick_up']);
    const end = search.getItems();
    pages[0]!.answer({ result: 0, data: { products: [], in_stock_product: { id: 7 } } });
    expect([await end, search.lastResponse()?.in_stock_product, search.getResults()]).toEqual([true, { id: 7 }, []]);
    expect(pages[0]!.subject).toEqual(['0850', 101, ['pick_up']]);
  });

  it('drops a page that was asked for before it started over', async () => {
    const search = new Search('101');
    const waiting = search.getItems();
    search.orderBy('price', 'DESC');
    pages[1]!.answer({ result: 0, data: { products: products(2, 50) } });
    pages[0]!.answer({ result: 0, data: { products: products(3) } });
    await waiting;
    await settle();
    expect(search.getResults()).toEqual(products(2, 50));
    expect(search.getParams()).toEqual({ order: 'price DESC' });
    expect(() => search.orderBy('price', 'down')).toThrow('Direction Must be ASC or DESC');
  });

  it('reports a failure until it starts over', async () => {
    const search = new Search('101');
    const first = search.getItems();
    pages[0]!.answer({ result: 1, errors: ['closed'] });
    await expect(first).rejects.toEqual(['closed']);
    const second = search.getItems();
    pages[1]!.answer({ result: 0, data: { products: products(1) } });
    await expect(second).rejects.toEqual(['closed']);
    search.reset('wine');
    const third = search.getItems();
    pages[2]!.answer({ result: 0, data: { products: products(1) } });
    expect(await third).toBe(false);
  });

  it('finds a product by its id as text, alone or in a group', async () => {
    const search = new Search({ lat: 40.7, lng: -74 });
    const end = search.getItems();
    const group = [{ id: 17 }, { id: 18 }];
    pages[0]!.answer({ result: 0, data: { products: [{ id: 16 }, group] } });
    await end;
    expect([search.getResult('16'), search.getResult('18'), search.getResult('19')]).toEqual([{ id: 16 }, group, {}]);
  });
});
