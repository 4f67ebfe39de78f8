import { InjectionToken } from '@angular/core';
import { CartManagerDispatcher } from '../../../web_platform/cart/cart_manager_dispatcher';

/** For the cart and checkout screens: has asked for the current cart by the time they are drawn. */
export const CART_MANAGER_DISPATCHER = new InjectionToken<CartManagerDispatcher>('CART_MANAGER_DISPATCHER', {
  factory: () => {
    const dispatcher = new CartManagerDispatcher();
    dispatcher.syncWithCart();
    return dispatcher;
  },
});
