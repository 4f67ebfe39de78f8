import { expect, it } from 'vitest';
import { buildDescriptors } from './build_descriptors';

const row = (title: string, key = title.toLowerCase()) => ({ title, key, value: '$1' });
const [subtotal, coupon, credit, savings, tax, total] = [
  row('Subtotal'),
  row('Coupon', 'coupon_discount_amount'),
  row('Store credit', 'store_credit_used'),
  row('Total Savings', 'total_discount_amount'),
  row('Tax'),
  row('Total'),
] as const;

it.each([
  [
    'gathers discounts before the next row',
    [subtotal, coupon, credit, savings, tax, total],
    [subtotal, { title: 'Discounts', discounts: [coupon, credit], total: savings }, tax, total],
  ],
  ['lists a discount once', [coupon, { ...coupon, value: '$2' }, total], [{ title: 'Discounts', discounts: [coupon], total: {} }, total]],
  ['makes no group of savings alone', [subtotal, savings, total], [subtotal, total]],
  ['drops discounts that nothing follows', [subtotal, coupon], [subtotal]],
  ['knows no bill', undefined, []],
])('%s', (_, rows, entries) => {
  expect(buildDescriptors(rows)).toEqual(entries);
});
