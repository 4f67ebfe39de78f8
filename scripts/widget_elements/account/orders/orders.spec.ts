import { expect, it } from 'vitest';
import { ProductModel } from '../../../common/products/product_model';
import { inUnits } from './line_units';
import { orderKind } from './order_kind';
import { type OrderRecord } from './order_records';
import { TitleCaseHelper } from './title_case';

const CASE = { unit_name: 'case', plural_unit_name: 'cases', base_unit_name: 'bottle', num_of_base_units: 12 };

it.each([
  { quantity: 24, amount: { count: 2, unitName: 'cases', price: 120, total: 240 } },
  { quantity: 7, amount: { count: 7, unitName: 'bottle', price: 10, total: 70 } },
])('counts $quantity bottles that come in cases as $amount', ({ quantity, amount }) => {
  const product = new ProductModel({ id: 1, merchants: [{ product_options: [{ price: 10, units_of_measure: [CASE], stock_unit: CASE }] }] });
  expect(inUnits(product, quantity)).toEqual(amount);
});

it.each([
  ['pick_up', undefined, 'Pick up'],
  ['delivery', 'put_in_storage', 'Bill and store purchase'],
  ['delivery', 'release_from_storage', 'Bill and store release'],
])('calls a %s with goods to %s "%s"', (type, stored_item_action, text) => {
  const order = { type, pretty_type: 'Pick up', single_product_orders: [{ product: {}, stored_item_action }] };
  expect(orderKind(order as unknown as OrderRecord)).toMatchObject({ text, icon: expect.any(String) });
});

it('writes keys as titles', () => {
  expect(['pick_up', 'x', undefined].map(TitleCaseHelper.toTitleCase)).toEqual(['Pick up', 'x', '']);
  expect(TitleCaseHelper.titlize('MON')).toBe('Mon');
});
