import type { ProductRecord } from '../platform/records/product_records';
import { CART_ERROR, type CartErrorReport } from '../platform/cart/cart_manager_calls';
import { type CartStore } from '../platform/cart/cart_store';
import { productKey } from '../platform/cart/product_key';

/** Nobody answers on a page without a cart. */
const CART_PATIENCE_MS = 10_000;
const NO_ANSWER = 'The cart could not be reached. Please try again.';

/**
 * Resolves once the cart has announced the change to these products, and fails with its reason when it refuses one. What the
 * shopper changes elsewhere in the meantime is announced, too.
 */
export function cartAnswer(cart: CartStore, products: readonly ProductRecord[], change: () => void): Promise<void> {
  const keys = products.map(productKey);
  return new Promise((resolve, reject) => {
    const end = () => {
      clearTimeout(timer);
      stopFollowing();
      window.removeEventListener(CART_ERROR, refuse);
    };
    const refuse = ({ detail: { error, params } }: CustomEvent<CartErrorReport>) => {
      if (!keys.includes(productKey(params.product))) return;
      end();
      reject((error as Error | undefined)?.message ?? NO_ANSWER);
    };
    const timer = setTimeout(() => {
      end();
      reject(NO_ANSWER);
    }, CART_PATIENCE_MS);
    const stopFollowing = cart.onCartChange(() => {
      if (products.some(product => cart.isChanging(product))) return;
      end();
      resolve();
    });
    window.addEventListener(CART_ERROR, refuse);
    change();
  });
}
