import { isMainWindow } from '../runtime/browser_checks';
import { callRemote, serveRemote } from '../runtime/remote_calls';
import { CART_CHANGED, CART_LOADING, type CartManagerAction, type ProductChange } from './cart_manager_calls';
import type { CompressedCart } from './cart_records';
import type { Id } from '../records/product_records';

/** For merchants' scripts that keep a cart of their own and hand each new content to the cart manager. Our screens have `CartStore`. */
export class CartManagerDispatcher {
  /** The last content received. */
  cart?: CompressedCart;
  onChangeCallback?: (cart: CompressedCart) => void;
  onLoadingCallback?: () => void;

  /** Takes the manager's cart once. */
  syncWithCart(): void {
    void this.#ask({ action_name: 'getCurrentCart', action_params: {} }).then(cart => (this.cart = cart as CompressedCart));
  }

  /** Follows the manager's cart from now on. */
  listenForCart(): void {
    serveRemote(CART_CHANGED, cart => {
      this.cart = cart;
      this.onChangeCallback?.(cart!);
    });
    serveRemote(CART_LOADING, () => this.onLoadingCallback?.());
  }

  getCart(): CompressedCart | undefined {
    return this.cart;
  }

  setCart(cart: CompressedCart): void {
    void this.#ask({ action_name: 'setCart', action_params: cart });
  }

  setCartLoading(): void {
    void this.#ask({ action_name: 'setCartLoading', action_params: {} });
  }

  clearCart(): void {
    void this.#ask({ action_name: 'clearCart', action_params: {} });
  }

  isCartReady(): Promise<boolean> {
    return this.#ask({ action_name: 'isCartReady', action_params: {} }) as Promise<boolean>;
  }

  addOrRemove(change: ProductChange): void {
    void this.#ask({ action_name: 'addOrRemove', action_params: change });
  }

  removeFromCart(change: ProductChange): void {
    void this.#ask({ action_name: 'removeFromCart', action_params: change });
  }

  syncCart(merchantId: Id): void {
    void this.#ask({ action_name: 'syncCart', action_params: merchantId });
  }

  addProduct(change: ProductChange): void {
    void this.#ask({ action_name: 'addToCart', action_params: change });
  }

  onChange(callback: (cart: CompressedCart) => void): void {
    this.onChangeCallback = callback;
  }

  onLoading(callback: () => void): void {
    this.onLoadingCallback = callback;
  }

  #ask(action: CartManagerAction): Promise<unknown> {
    return callRemote('CartManager_dispatchAction', action, isMainWindow());
  }
}

declare module '../client/sarvik' {
  interface SarvikClient {
    CartManagerDispatcher?: typeof CartManagerDispatcher;
  }
}

/** The newest script's class holds; dispatchers made before go on. */
export function installCartManagerDispatcher(): void {
  (window.Sarvik ??= {} as typeof window.Sarvik).CartManagerDispatcher = CartManagerDispatcher;
}
