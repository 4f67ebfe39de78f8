import { stateNamed } from '../../states.ts';
import { type Merchant } from '../data/merchants.ts';
import { text, type Fields } from '../fields.ts';

/** How an order gets from the store to an address; without one, what the store does at all. */
export function waysTo({ pickup, delivery, shipping, shipping_information, address }: Merchant, to: Fields) {
  const state = text(to['state']);
  return {
    pick_up: pickup,
    delivery: delivery && (!state || state === address.state),
    shipping: shipping && (!state || shipping_information.locations.some(location => location.state === state)),
  };
}

/** In hundred-thousandths. */
export const salesTax = (state: string): number => stateNamed(state)?.tax ?? 0;
