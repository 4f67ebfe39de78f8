import { orvaliaWidget } from '../runtime/orvalia_widget';
import { installCart } from './install_cart';
import { CartManager } from './cart_manager';
import { keepCartWithoutCookies } from './keep_cart_without_cookies';
import { keepUnsavedChanges } from './keep_unsaved_changes';
import { readAfterAbsence } from './read_after_absence';

declare module '../runtime/orvalia_widget' {
  interface OrvaliaWidget {
    CartManager?: typeof CartManager;
    /** The page's one cart, in the window that carries it. */
    cartManager?: CartManager;
  }
}

/** Several scripts of a page may carry the manager; the first makes it. */
export function installCartManager(): void {
  installCart();
  const widget = orvaliaWidget();
  widget.CartManager ??= CartManager;
  if (widget.cartManager) return;
  const manager = (widget.cartManager = widget.CartManager.getInstance());
  const { channel } = manager;
  // The channel opens before the cart is loaded anew, and after the last word about the old one.
  window.addEventListener('pageshow', ({ persisted }) => persisted && channel.open());
  // Goes first: it looks at the cart before the page before has added to it.
  keepCartWithoutCookies(manager);
  keepUnsavedChanges(manager);
  readAfterAbsence(manager);
  window.addEventListener('pagehide', () => channel.close());
}
