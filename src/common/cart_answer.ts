import { CART_ERROR, type CartErrorReport } from '../platform/cart/cart_manager_calls';
import { type CartStore } from '../platform/cart/cart_store';

/** Nobody answers on a page without a cart. */
const CART_PATIENCE_MS = 10_000;
const NO_ANSWER = 'The cart could not be reached. Please try again.';

/** Resolves once the cart has announced the change, and fails with its reason when it refuses. */
export function cartAnswer(cart: CartStore, change: () => void): Promise<void> {
  return new Promise((resolve, reject) => {
    const end = () => {
      clearTimeout(timer);
      stopFollowing();
      window.removeEventListener(CART_ERROR, refuse);
    };
    const refuse = ({ detail }: { detail?: CartErrorReport }) => {
      end();
      reject((detail?.error as Error | undefined)?.message ?? NO_ANSWER);
    };
    const timer = setTimeout(refuse, CART_PATIENCE_MS, {});
    const stopFollowing = cart.onCartChange(() => {
      end();
      resolve();
    });
    window.addEventListener(CART_ERROR, refuse);
    change();
  });
}
