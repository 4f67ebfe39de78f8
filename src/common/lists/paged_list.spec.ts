import { expect, it, vi } from 'vitest';
import { mergedPages } from './merged_pages';
import { type Page } from './paged_list';
import { SearchedList } from './searched_list';

const settled = () => new Promise(resolve => setTimeout(resolve));

it('asks again for a page that failed, and stops when all have arrived', async () => {
  const ask = vi.fn(async (skip: number, limit: number): Promise<Page<number>> => ({ items: [0, 1, 2].slice(skip, skip + limit), total: 3 }));
  const list = new SearchedList<number>(2, 0, ask);
  await list.loadMore();
  ask.mockRejectedValueOnce('The server is down.');
  await list.loadMore();
  expect([list.items(), list.errorMsg()]).toEqual([[0, 1], 'The server is down.']);
  await list.loadMore();
  expect([list.items(), list.errorMsg(), list.isComplete]).toEqual([[0, 1, 2], '', true]);
  await list.loadMore();
  expect(ask.mock.calls.map(([skip]) => skip)).toEqual([0, 2, 2]);
});

it('shows what was searched for last, whichever answer arrives first', async () => {
  const answers = new Map<string, (page: Page<string>) => void>();
  const list = new SearchedList<string>(5, 0, (_skip, _limit, query) => new Promise(answer => answers.set(query, answer)));
  void list.loadMore();
  for (const query of ['ann', 'anna']) {
    list.search(query);
    await settled();
  }
  answers.get('anna')!({ items: ['Anna'], total: 1 });
  await settled();
  answers.get('ann')!({ items: ['Ann', 'Anna'], total: 2 });
  answers.get('')!({ items: ['Bo'], total: 1 });
  await settled();
  expect([list.items(), list.total()]).toEqual([['Anna'], 1]);
});

it('takes a short page for the last where the server counts nothing, and asks for some items more', async () => {
  const ask = vi.fn(async (skip: number, limit: number) => Array.from({ length: 25 }, (_, index) => index).slice(skip, skip + limit));
  const list = mergedPages(ask, numbers => numbers);
  await list.loadMore();
  expect([list.items().length, list.isComplete]).toEqual([20, false]);
  await list.loadMore();
  await list.loadMore();
  expect([list.items().length, list.isComplete, ask.mock.calls]).toEqual([
    25,
    true,
    [
      [0, 24],
      [20, 24],
    ],
  ]);
});
