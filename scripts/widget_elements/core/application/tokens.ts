import { InjectionToken } from '@angular/core';
import { AnalyticsDispatcher } from '../../../../web_platform/analytics/analytics_dispatcher';
import { CartStore } from '../../../../web_platform/cart/cart_store';
import { recordChanged, trackRecord } from './revisions';

/** The widget under whose name the elements act. */
const WIDGET_NAME = 'StoreFront';

/** The page's cart as components see it. A template or `computed()` that asks it anything follows the cart's changes. */
export const CART_STORE = new InjectionToken<CartStore>('CART_STORE', {
  factory: () => tracked(new CartStore(WIDGET_NAME, () => recordChanged('cart'))),
});

export const ANALYTICS_DISPATCHER = new InjectionToken<AnalyticsDispatcher>('ANALYTICS_DISPATCHER', {
  factory: () => new AnalyticsDispatcher(),
});

/** The store is plain code that other scripts use too, so the subscription happens around it. */
function tracked(store: CartStore): CartStore {
  return new Proxy(store, {
    get(target, name) {
      trackRecord('cart');
      const member = Reflect.get(target, name, target) as unknown;
      return typeof member === 'function' ? (member.bind(target) as unknown) : member;
    },
  });
}
