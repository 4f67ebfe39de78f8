import { type CartStore } from '../../platform/cart/cart_store';
import { type ActionParams } from './action_table';

export const couponWasAdded = (name: string) => `The coupon ${name} was added to this order`;

/** Keeps the coupon that content offers, and says so once it is kept. */
export async function keepCouponAndTell(cart: CartStore, name: string, tell: (success: string) => unknown): Promise<void> {
  if (await cart.bringCoupon(name)) tell(couponWasAdded(name));
}

/** Adds what a message or a page of the merchant offers. Nothing stands there that could say why the cart has refused it, so whoever performs it tells. */
export async function addAndTell(cart: CartStore, sale: ActionParams<'addToCart'>, tell: (problem: string) => unknown): Promise<void> {
  const { problem, isAsked } = (await cart.processAddToCartAppAction(sale)) ?? {};
  if (problem && !isAsked) tell(problem);
}
