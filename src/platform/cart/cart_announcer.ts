import { isMainWindow } from '../runtime/browser_checks';
import { notifyRemote } from '../runtime/remote_calls';
import type { Cart } from './cart';
import { CART_CHANGED, CART_ERROR, CART_LOADING, CART_READY, type CartAnnouncements, type CartErrorReport } from './cart_manager_calls';

/** Tells this window and all others what happens to the page's cart. */
export abstract class CartAnnouncer {
  _loaded = false;
  readonly #announcedCarts = new WeakSet<Cart>();

  abstract getCart(): Cart;

  get isCartReady(): boolean {
    return this._loaded;
  }

  /** From then on each change of this cart is announced, too. */
  announceCart(): void {
    const cart = this.getCart();
    if (!this.#announcedCarts.has(cart)) {
      this.#announcedCarts.add(cart);
      cart.onChange(() => cart === this.getCart() && this.onCartChanged());
    }
    this.notifyReady();
    this.onCartChanged();
  }

  /** For a window that loads a cart of its own and will set it here. */
  setCartLoading(): void {
    this.triggerEvent(CART_LOADING);
  }

  notifyLoading(): void {
    this._loaded = false;
    this.#announce(CART_LOADING);
  }

  notifyReady(): void {
    this._loaded = true;
    this.#announce(CART_READY);
  }

  onCartChanged(): void {
    this.#announce(CART_CHANGED, this.getCart().getCompressedCart());
  }

  onCartError(report: CartErrorReport): void {
    this.#announce(CART_ERROR, report);
  }

  #announce<Name extends keyof CartAnnouncements>(name: Name, payload?: CartAnnouncements[Name]): void {
    this.triggerEvent(name, payload);
    this.remoteCall(name, payload);
  }

  triggerEvent<Name extends keyof CartAnnouncements>(name: Name, payload?: CartAnnouncements[Name]): void {
    window.dispatchEvent(new CustomEvent(name, { detail: payload }));
  }

  remoteCall<Name extends keyof CartAnnouncements>(name: Name, payload?: CartAnnouncements[Name]): void {
    notifyRemote<keyof CartAnnouncements>(name, payload, isMainWindow());
  }
}
