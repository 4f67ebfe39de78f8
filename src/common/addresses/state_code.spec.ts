import { expect, it } from 'vitest';
import { AddressModel } from '../customer/address_model';

it.each([
  ['New York', 'NY'],
  [' west virginia ', 'WV'],
  ['ny', 'NY'],
  ['Ontario', 'Ontario'],
  ['', ''],
])('an address holds "%s" as "%s"', (filledIn, held) => {
  expect(new AddressModel({ state: filledIn }).state).toBe(held);
});
