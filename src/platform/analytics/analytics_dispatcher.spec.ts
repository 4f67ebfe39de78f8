import { beforeEach, expect, it, vi } from 'vitest';
import { notifyRemote } from '../runtime/remote_calls';
import { AnalyticsDispatcher, ShopReports } from './analytics_dispatcher';

vi.mock('../runtime/remote_calls', () => ({ notifyRemote: vi.fn() }));

const dispatcher = new AnalyticsDispatcher();
const sent = () => vi.mocked(notifyRemote).mock.lastCall?.[1];

const item = (fields: object) => ({ list_name: '', brand: '', category: '', variant: '', list_position: 1, quantity: 1, ...fields });
const rye = { id: 1, name: 'Rye', quantity: 0, option: { price: 12.5 } };

/** The elements' product models work their texts out when asked. */
class Model {
  id = 1;
  option = { name: 'Rye', price: 12.5 };
  get name() {
    return this.option.name;
  }
  get price() {
    return this.option.price;
  }
}

beforeEach(() => void vi.mocked(notifyRemote).mockClear());

it.each<[string, () => void, string, unknown]>([
  ['a cart line', () => dispatcher.addToCart(rye), 'addToCart', item({ id: 1, name: 'Rye', price: '12.5' })],
  ['a product model', () => dispatcher.addToCart(new Model()), 'addToCart', item({ id: 1, name: 'Rye', price: '12.5' })],
  ['a cart of product models', () => dispatcher.openCart([new Model()]), 'openCart', [expect.objectContaining({ id: 1, name: 'Rye', price: 12.5 })]],
  ['an empty checkout', () => dispatcher.beginCheckout([]), 'beginCheckout', []],
  [
    'a subscription checkout',
    () => dispatcher.beginSubscriptionCheckout({ id: 2, plan_name: 'Reds', total_amount: 40 }),
    'beginCheckout',
    [item({ id: 2, name: 'Reds', price: 40 })],
  ],
  ['a gift card order', () => dispatcher.giftCardPurchase({ id: 3 }), 'purchase', { order_id: 3, affiliation: 'GiftCard', items: [] }],
  ['an exception', () => dispatcher.trackException('Oops'), 'trackException', { description: 'Oops' }],
])('reports %s', (_, report, action_name, action_params) => {
  report();
  expect(notifyRemote).toHaveBeenCalledExactlyOnceWith('Analytics_dispatchAction', { action_name, action_params }, true);
});

it('reports an order with the lines that it could read', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const cart = { merchantId: 9, getProductsList: () => [rye, { id: 2 }, rye] };
  dispatcher.purchase(cart, { id: 5, total_amount: 20, tax_amount: 2 });
  expect(sent()).toEqual({
    action_name: 'purchase',
    action_params: { order_id: 5, affiliation: 9, total_amount: 20, tax: 2, items: [item({ id: 1, name: 'Rye', price: '12.5' })] },
  });
  expect(log).toHaveBeenCalledOnce();
});

it('sends nothing for a product without a price', () => {
  expect(() => dispatcher.addToCart({ id: 2, option: {} })).toThrow('no option with a price');
  expect(notifyRemote).not.toHaveBeenCalled();
});

it('reports a checkout without the bottle that the store no longer sells', () => {
  new ShopReports().beginCheckout([{ id: 2, option: {} }, rye]);
  expect(sent()).toEqual({ action_name: 'beginCheckout', action_params: [item({ id: 1, name: 'Rye', price: '12.5' })] });
});
