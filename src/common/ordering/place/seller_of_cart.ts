import { computed, inject, linkedSignal, type Signal } from '@angular/core';
import { type CompressedCart } from '../../../platform/cart/cart_records';
import { type Id } from '../../../platform/records/product_records';
import { sameId } from '../../../platform/records/same_id';
import { CART_STORE } from '../../cart_store';

/**
 * Who sells the cart on a page that names a store: the one whose bottles are in it. The site may not list it, as when a map has led
 * there. Needs an injection context.
 */
export function sellerOfCart(named: () => Id | null | undefined): Signal<Id | undefined> {
  const cart = inject(CART_STORE);
  // Stays when the cart is loaded anew, and when it is bought.
  const ofCart = linkedSignal<CompressedCart, Id | undefined>({
    source: () => cart.getCartContent(),
    computation: ({ merchantId, products }, before) => (products?.length ? (merchantId ?? undefined) : before?.value),
  });
  return computed(() => {
    const [store, other] = [named() ?? undefined, ofCart()];
    return store && other !== undefined && !sameId(store, other) ? other : store;
  });
}
