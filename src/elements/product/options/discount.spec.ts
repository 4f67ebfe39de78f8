import { expect, it } from 'vitest';
import { discountOf } from './discount';

it.each([
  [8, 10, { saved: 2, percentage: 20 }],
  [2, 3, { saved: 1, percentage: 33 }],
  [1, 8, { saved: 7, percentage: 88 }],
  [28.99, 34.99, { saved: 6, percentage: 17 }],
  [10, 10, { saved: 0, percentage: 0 }],
  [12, 10, undefined],
  [10, 0, undefined],
  [10, null, undefined],
  [0, 10, undefined],
])('%d instead of %d', (price, original_price, discount) => {
  expect(discountOf({ price, original_price })).toEqual(discount);
});
