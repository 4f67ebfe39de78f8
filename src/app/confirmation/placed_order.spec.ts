import { expect, it } from 'vitest';
import { type CartLine } from '../../platform/cart/cart_records';
import { type SingleProductOrder } from '../../common/ordering/order_records';
import { remainders } from './placed_order';

it.each([
  { inCart: { 1: 2, 2: 1 }, bought: { 1: 2, 2: 1 }, changes: { 1: 0, 2: 0 }, what: 'all of it' },
  { inCart: { 1: 3, 2: 1, 3: 1 }, bought: { 1: 2, 2: 1 }, changes: { 1: 1, 2: 0 }, what: 'all but what another tab has added since' },
  { inCart: { 3: 1 }, bought: { 1: 2 }, changes: {}, what: 'nothing of a new cart' },
])('takes $what out of the cart', ({ inCart, bought, changes }) => {
  // The server writes the ids of a placed order as text.
  const lines = (content: object, idOf: (id: string) => unknown) =>
    Object.entries(content).map(([id, quantity]) => ({ option: { option_id: idOf(id) }, quantity }));
  const left = remainders(lines(inCart, Number) as unknown as CartLine[], lines(bought, String) as unknown as SingleProductOrder[]);
  expect(Object.fromEntries(left.map(({ line, quantity }) => [line.option!.option_id, quantity]))).toEqual(changes);
});
