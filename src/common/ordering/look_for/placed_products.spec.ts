import { expect, it } from 'vitest';
import { ApiAnswer } from '../../api/api_answer';
import { ProductModel } from '../../products/product_model';
import { contentOfCart, latestOrderOf, placedLines } from './placed_products';

const line = (option_id: number, quantity: number) => ({ product: { id: `p${option_id}` }, option: { option_id }, price: 10, quantity });

it('knows a cart again in the order that the server has kept, whatever the order of its lines', async () => {
  const inCart = [line(7, 2), line(8, 1)].map(({ product, option, quantity }) => new ProductModel({ ...product, option, quantity }));
  const history = (lines: object[]) => ({ getJSON: () => ApiAnswer.of(Promise.resolve({ orders: [{ id: 'a', single_product_orders: lines }] })) }) as never;
  const contentIn = async (lines: object[]) => (await latestOrderOf(history(lines), { id: 101, type: 'merchant' }))!.content;
  expect(await contentIn([line(8, 1), line(7, 2)])).toBe(contentOfCart(inCart));
  expect(await contentIn([line(8, 2), line(7, 1)])).not.toBe(contentOfCart(inCart));
});

it('tells the paid extras of a placed line, and what the line came to with them', () => {
  const [wrapped, plain] = placedLines([{ ...line(7, 2), product_modifiers: [{ key: 'wrap', title: 'Gift wrap', fee: 5 }] }, line(8, 1)]);
  expect(wrapped).toMatchObject({ estimated_total_price: 30, selectedModifiers: [{ id: 'wrap', title: 'Gift wrap', fee: 5 }] });
  expect(plain!.hasSelectedModifiers).toBe(false);
});
