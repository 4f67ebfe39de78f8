import { type Merchant } from '../data/merchants.ts';
import { text, type Fields } from '../fields.ts';

/** The tax in hundred-thousandths. Parcels go where it is known. */
export const SALES_TAX: Record<string, number> = { NY: 8875, NJ: 6625, CT: 6350, CA: 7250 };

/** How an order gets from the store to an address; without one, what the store does at all. */
export function waysTo({ pickup, delivery, shipping, address }: Merchant, to: Fields) {
  const state = text(to['state']);
  return { pick_up: pickup, delivery: delivery && (!state || state === address.state), shipping: shipping && (!state || state in SALES_TAX) };
}
