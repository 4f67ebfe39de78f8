import { type CartStore } from '../../platform/cart/cart_store';
import { type ActionParams } from './action_table';

/** Adds what a message or a page of the merchant offers. Nothing stands there that could say why the cart has refused it, so whoever performs it tells. */
export async function addAndTell(cart: CartStore, sale: ActionParams<'addToCart'>, tell: (problem: string) => unknown): Promise<void> {
  const { problem, isAsked } = (await cart.processAddToCartAppAction(sale)) ?? {};
  if (problem && !isAsked) tell(problem);
}
