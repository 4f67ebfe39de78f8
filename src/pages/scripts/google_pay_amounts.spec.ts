import { expect, it } from 'vitest';
import { readAmounts } from './google_pay_amounts';

it.each([
  [
    'rows of the server',
    [
      { title: 'Subtotal', value: '$1,200.00', key: 'subtotal_amount' },
      { title: 'Tax', value: '$106.50', key: 'tax_amount' },
      { title: 'Total', value: '$1,306.50', key: 'total_amount' },
      { title: 'You save', value: '$3.00', key: 'savings' },
    ],
    { subtotal: '1200.00', tax: '106.50', total: '1306.50' },
  ],
  [
    'rows that the browser made, with a fee',
    [
      { title: 'Subtotal', value: '$40' },
      { title: 'Tax Amount', value: '$3.3' },
      { title: 'Delivery Fee', value: '$5' },
      { title: 'Total', value: '$48.30' },
    ],
    { subtotal: '45.00', tax: '3.30', total: '48.30' },
  ],
  ['no rows yet', [], undefined],
  ['a total without an amount', [{ title: 'Total', value: '' }], undefined],
])('reads %s', (_, rows, amounts) => {
  expect(readAmounts(rows)).toEqual(amounts);
});
