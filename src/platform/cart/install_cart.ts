import { sarvikObjects } from '../records/sarvik_objects';
import { Cart } from './cart';
import { MultipleMerchantsError, OutOfStockError } from './cart_errors';

const errors = { OutOfStockError, MultipleMerchantsError };
/** Kept for older scripts that expect it. */
const location = { getCurrentLocation: () => ({}) };

declare module '../records/sarvik_objects' {
  interface SarvikObjects {
    Cart?: typeof Cart;
    Errors?: typeof errors;
    Location?: typeof location;
  }
}

export function installCart(): void {
  Object.assign(sarvikObjects(), { Location: location, Errors: errors, Cart });
}
