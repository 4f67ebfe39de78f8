import { inject, InjectionToken, signal } from '@angular/core';
import { CartManagerDispatcher } from '../../../web_platform/cart/cart_manager_dispatcher';
import { CartStore } from '../../../web_platform/cart/cart_store';
import { WIDGET_NAME } from './page_services';

/** The page's view of the cart. A template or `computed()` that asks it anything follows the cart's changes. */
export const CART_STORE = new InjectionToken<CartStore>('CART_STORE', { factory: () => followed(new CartStore(inject(WIDGET_NAME))) });

/** For the cart and checkout screens: has asked for the current cart by the time they are drawn. */
export const CART_MANAGER_DISPATCHER = new InjectionToken<CartManagerDispatcher>('CART_MANAGER_DISPATCHER', {
  factory: () => {
    const dispatcher = new CartManagerDispatcher();
    dispatcher.syncWithCart();
    return dispatcher;
  },
});

function followed(store: CartStore): CartStore {
  const announcements = signal(0);
  store.revision.subscribe(() => announcements.update(count => count + 1));
  store.onCartLoading(() => announcements.update(count => count + 1));
  return new Proxy(store, {
    get(target, name) {
      announcements();
      const member = Reflect.get(target, name, target) as unknown;
      return typeof member === 'function' ? (member.bind(target) as unknown) : member;
    },
  });
}
