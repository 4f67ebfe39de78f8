import { expect, it, vi } from 'vitest';
import { CART_CHANGED, CART_ERROR } from '../platform/cart/cart_manager_calls';
import { CartStore } from '../platform/cart/cart_store';
import { cartAnswer } from './cart_answer';

const product = (option_id: number) => ({ id: option_id, name: `Wine ${option_id}`, option: { option_id } });

function askFor(optionId: number) {
  const cart = new CartStore();
  vi.spyOn(cart, 'makeCall').mockReturnValue(new Promise(() => undefined));
  const told = vi.fn();
  const asked = product(optionId);
  void cartAnswer(cart, [asked], () => void cart.addToCart(asked, 1)).then(() => told('in the cart'), told);
  return told;
}

const announce = (...optionIds: number[]) => {
  const products = optionIds.map(id => ({ ...product(id), quantity: 1 }));
  window.dispatchEvent(new CustomEvent(CART_CHANGED, { detail: { products } as never }));
};
const refuse = (optionId: number, message: string) => {
  const detail = { error: new Error(message), errorType: 'Error', params: { product: product(optionId) as never } };
  window.dispatchEvent(new CustomEvent(CART_ERROR, { detail }));
};

it.each([
  { what: 'announces it', answer: () => announce(7, 1), text: 'in the cart' },
  { what: 'refuses it', answer: () => refuse(1, 'Sold out'), text: 'Sold out' },
])('takes what the cart says of another product for no answer, and ends when it $what', async ({ answer, text }) => {
  const told = askFor(1);
  announce(7);
  refuse(7, 'Only 3 left');
  await new Promise(resolve => setTimeout(resolve));
  expect(told).not.toHaveBeenCalled();
  answer();
  await vi.waitFor(() => expect(told).toHaveBeenCalledExactlyOnceWith(text));
});
