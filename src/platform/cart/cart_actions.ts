import type { Id } from '../records/product_records';
import { sameId } from '../records/same_id';
import { serveRemote } from '../runtime/remote_calls';
import { keepCoupon } from './brought_coupon';
import type { CartManager } from './cart_manager';
import type { CartManagerAction } from './cart_manager_calls';
import { noteOrdered } from './ordered_cart';

/** Does for any window what it asks of the page's cart. */
export function serveCartActions(manager: CartManager): (action: CartManagerAction) => unknown {
  const perform = (action: CartManagerAction): unknown => {
    switch (action.action_name) {
      case 'getCurrentCart':
        return manager.getCart().getCompressedCart();
      case 'isCartReady':
        return manager.isCartReady;
      case 'clearCart':
        return action.action_params?.isOrdered ? dropOrdered(manager, action.action_params) : manager.clearCart(true);
      case 'noteOrder':
        return manager.whenLoaded(() => noteOrdered(manager.cart, action.action_params, manager.buyer));
      case 'setCart':
        return void manager.setCart(action.action_params);
      case 'addOrRemove':
        return manager.lines.addOrRemove(action.action_params);
      case 'addToCart':
        return manager.lines.add(action.action_params);
      case 'removeFromCart':
        return manager.lines.remove(action.action_params);
      case 'setCartLoading':
        return manager.setCartLoading();
      case 'syncCart':
        return void manager.syncCart(action.action_params);
      case 'readAgain':
        return manager.readAgain();
      case 'keepCoupon':
        keepCoupon(action.action_params);
        return true;
      default:
        // Another window may ask for anything.
        return void (action satisfies never);
    }
  };
  serveRemote('CartManager_dispatchAction', perform);
  return perform;
}

/** The cart may be another one than the order's, with lines of its own that a store has refused. */
function dropOrdered(manager: CartManager, { merchantId, customerId }: { merchantId?: Id; customerId?: Id }): void {
  manager.whenLoaded(() => {
    const { cart, buyer } = manager;
    const isOther = (named: Id | undefined, own: Id | null | undefined) => named != null && !sameId(named, own);
    if (!isOther(merchantId, cart.merchantId) && !isOther(customerId, buyer.customerId)) cart.dropOrdered(buyer);
  });
}
