import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';
import { LoadMore } from './load_more';
import { PagedList } from './paged_list';

let tellSight: (isIntersecting: boolean) => void;

afterEach(() => vi.unstubAllGlobals());

it('asks again for a page that failed when the shopper scrolls back to the end', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(report: (entries: object[]) => void) {
        tellSight = isIntersecting => report([{ isIntersecting, boundingClientRect: { width: 0 } }]);
      }
      observe = () => undefined;
      disconnect = () => undefined;
    },
  );
  const ask = vi.fn(async (skip: number) => ({ items: [skip], total: 3 })).mockRejectedValueOnce('The server is down.');
  const list = new PagedList<number>(1, ask);
  const fixture = TestBed.createComponent(LoadMore);
  fixture.componentRef.setInput('list', list);
  const see = async (isIntersecting: boolean) => {
    tellSight(isIntersecting);
    await fixture.whenStable();
    return ask.mock.calls.length;
  };
  await fixture.whenStable();
  // The list's end is in sight all the time, then not, then again.
  expect([await see(true), await see(true), await see(false), await see(true)]).toEqual([1, 1, 1, 2]);
  expect(list.items()).toEqual([0]);
  expect(await see(true)).toBe(3);
});
