import { PagedList } from './paged_list';

/** Items asked for on top, so that a full page stays full when some of them become one. */
export const SPARE = 4;

/**
 * A list whose answers become fewer items than the server sends, such as orders that are grouped:
 *
 *     readonly orders = mergedPages((skip, limit) => getHistory(this.api, skip, limit), answer => groupByDay(answer.orders));
 */
export function mergedPages<Answer, Item>(
  ask: (skip: number, limit: number) => PromiseLike<Answer>,
  parse: (answer: Answer, skip: number) => Item[],
  limit = 20,
): PagedList<Item> {
  return new PagedList(limit, async skip => ({ items: parse(await ask(skip, limit + SPARE), skip).slice(0, limit) }));
}
