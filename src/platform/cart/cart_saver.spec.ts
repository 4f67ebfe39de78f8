import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { API_ERROR } from '../client/api_response';
import { Cart } from './cart';
import { bottle, FakeCartServer, MERCHANT, type Journey } from './fake_cart_server.testing';

let server: FakeCartServer;
beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockReturnValue();
  server = new FakeCartServer().install();
});
afterEach(() => void vi.useRealTimers());

/** Journeys of the next requests, in order; later ones arrive at once. */
function plan(...journeys: Journey[]): void {
  server.journey = () => journeys.shift() ?? {};
}

const quantities = (cart: Cart) => Object.fromEntries(Object.entries(cart.getProducts()).map(([key, line]) => [key, line.quantity]));

async function loadedCart(): Promise<Cart> {
  const cart = new Cart('delivery');
  cart.loadFromRemote(MERCHANT);
  await vi.advanceTimersByTimeAsync(10);
  return cart;
}

describe('saving', () => {
  it('sends each change at once with the whole content', async () => {
    server.save({ 5: 2 });
    const cart = await loadedCart();
    cart.addProduct(bottle(6), 3);
    await vi.advanceTimersByTimeAsync(10);
    expect(server.received).toMatchObject([{ merchantId: MERCHANT, actions: [{ action: 'addProduct', option_id: 6, quantity: 3 }] }]);
    expect(server.quantities()).toEqual({ 5: 2, 6: 3 });
  });

  it('gives each change a request of its own, and no slow answer takes back what was added since', async () => {
    const cart = await loadedCart();
    const seen: unknown[] = [];
    cart.onChange(() => seen.push(quantities(cart)));
    plan({ there: 100, back: 100 });
    cart.addProduct(bottle(1));
    await vi.advanceTimersByTimeAsync(150);
    cart.addProduct(bottle(2));
    cart.incrementQuantity(bottle(1));
    await vi.advanceTimersByTimeAsync(500);
    expect(seen).toEqual(Array(3).fill({ 1: 2, 2: 1 }));
    expect(server.quantities()).toEqual({ 1: 2, 2: 1 });
    expect(server.received).toMatchObject([
      { actions: [{ action: 'addProduct', option_id: 1 }] },
      { actions: [{ action: 'addProduct', option_id: 2 }] },
      { actions: [{ action: 'incrementQuantity', option_id: 1 }] },
    ]);
  });

  it.each([
    ['keeps no cart yet', { result: 0, data: {} }],
    ['does not show the cart', { result: API_ERROR.authenticationError }],
  ])('saves also where the server %s', async (_what, answer) => {
    vi.spyOn(window.Sarvik.cartSync, 'get').mockResolvedValue(answer as never);
    const cart = await loadedCart();
    cart.addProduct(bottle(1));
    await vi.advanceTimersByTimeAsync(10);
    expect(server.quantities()).toEqual({ 1: 1 });
  });

  it.each([
    ['refuses', { result: API_ERROR.invalidParameter, description: 'Not in your state' }, 'Not in your state', 1],
    ['leaves out', { result: 0, data: { cart: { items: [] } } }, undefined, 1],
    ['breaks off over twice', { result: API_ERROR.unknownError }, undefined, 2],
  ])('takes back a bottle that the server %s, and tells which and why', async (_what, answer, reason, tries) => {
    const cart = await loadedCart();
    const refused = vi.fn();
    cart.onRefused = ({ lines, reason: told }) => refused(quantities(cart), lines[0]!.id, told);
    const update = vi.spyOn(window.Sarvik.cartSync, 'update').mockResolvedValue(answer);
    cart.addProduct(bottle(1));
    await vi.advanceTimersByTimeAsync(60_000);
    expect(update).toHaveBeenCalledTimes(tries);
    expect(refused).toHaveBeenCalledExactlyOnceWith({}, 'p1', reason);
    expect([quantities(cart), cart.isSaving]).toEqual([{}, false]);
  });

  it('sends nothing a second time for a customer who has gone meanwhile', async () => {
    const cart = await loadedCart();
    const update = vi.spyOn(window.Sarvik.cartSync, 'update').mockResolvedValue({ result: API_ERROR.unknownError });
    cart.addProduct(bottle(1));
    await vi.advanceTimersByTimeAsync(10);
    cart.handOverChanges();
    await vi.advanceTimersByTimeAsync(60_000);
    expect(update).toHaveBeenCalledTimes(1);
  });

  it('takes a bottle that the server names with its unit for the one that was added', async () => {
    const cart = await loadedCart();
    cart.onRefused = vi.fn();
    const { option, ...product } = bottle(1);
    const item = { product: { ...product, merchants: [{ product_options: [option!] }] }, option_id: 1, quantity: 1, stock_unit: { unit_name: 'Bottle' } };
    vi.spyOn(window.Sarvik.cartSync, 'update').mockResolvedValue({ result: 0, data: { cart: { items: [item] } } });
    cart.addProduct(bottle(1));
    await vi.advanceTimersByTimeAsync(10);
    expect(quantities(cart)).toEqual({ '1_Bottle': 1 });
    expect(cart.onRefused).not.toHaveBeenCalled();
  });

  it('goes on when the page fails to show a new content', async () => {
    const cart = await loadedCart();
    cart.onChange(() => {
      throw new Error('broken view');
    });
    cart.addProduct(bottle(1));
    await vi.advanceTimersByTimeAsync(10);
    cart.addProduct(bottle(2));
    await vi.advanceTimersByTimeAsync(10);
    expect(server.quantities()).toEqual({ 1: 1, 2: 1 });
  });

  it('saves what the line has lost as soon as it is back', async () => {
    const cart = await loadedCart();
    const update = vi.spyOn(window.Sarvik.cartSync, 'update').mockRejectedValue({ status: 0 });
    cart.addProduct(bottle(1));
    await vi.advanceTimersByTimeAsync(60_000);
    update.mockRestore();
    window.dispatchEvent(new Event('online'));
    await vi.advanceTimersByTimeAsync(10);
    expect(server.quantities()).toEqual({ 1: 1 });
  });

  it('never gives one store the bottles of another', async () => {
    const cart = await loadedCart();
    plan({ there: 100 });
    cart.addProduct(bottle(1));
    cart.removeProduct(bottle(1));
    cart.addProduct(bottle(2, 10, 102));
    await vi.advanceTimersByTimeAsync(1000);
    expect([server.quantities(), server.quantities(102), quantities(cart)]).toEqual([{}, { 2: 1 }, { 2: 1 }]);
  });

  it('does not take a loaded cart that is older than a change', async () => {
    const cart = await loadedCart();
    plan({ back: 200 });
    cart.loadFromRemote(MERCHANT);
    await vi.advanceTimersByTimeAsync(50);
    cart.addProduct(bottle(1));
    await vi.advanceTimersByTimeAsync(160);
    cart.addProduct(bottle(2));
    await vi.advanceTimersByTimeAsync(5000);
    expect([quantities(cart), server.quantities()]).toEqual([
      { 1: 1, 2: 1 },
      { 1: 1, 2: 1 },
    ]);
  });

  it.each(['request', 'answer'] as const)('sends a change again whose %s was lost', async lost => {
    const cart = await loadedCart();
    plan({ lost }, { lost });
    cart.addProduct(bottle(1), 2);
    await vi.advanceTimersByTimeAsync(10);
    expect(quantities(cart)).toEqual({ 1: 2 });
    await vi.advanceTimersByTimeAsync(5000);
    expect(server.quantities()).toEqual({ 1: 2 });
    expect(cart.isSaving).toBe(false);
  });

  it('saves soon after an outage, however often the shopper clicked meanwhile', async () => {
    const cart = await loadedCart();
    server.journey = () => ({ lost: 'request' });
    for (let quantity = 1; quantity <= 8; quantity++) {
      cart.addProduct(bottle(1), quantity);
      await vi.advanceTimersByTimeAsync(300);
    }
    server.journey = () => ({});
    await vi.advanceTimersByTimeAsync(2000);
    expect(server.quantities()).toEqual({ 1: 8 });
  });

  it('goes on when a request hangs', async () => {
    const cart = await loadedCart();
    plan({ there: 1e9 });
    cart.addProduct(bottle(1));
    cart.addProduct(bottle(2));
    await vi.advanceTimersByTimeAsync(30_000);
    expect(server.quantities()).toEqual({ 1: 1, 2: 1 });
  });

  it('never sends a content that lacks the saved lines because they could not be loaded', async () => {
    server.save({ 5: 2 });
    plan({ lost: 'request' }, { lost: 'request' });
    const cart = await loadedCart();
    expect(cart.isCartEmpty()).toBe(true);
    cart.addProduct(bottle(6));
    await vi.advanceTimersByTimeAsync(5000);
    expect(server.quantities()).toEqual({ 5: 2, 6: 1 });
    expect(server.received.every(({ content }) => content.length === 2)).toBe(true);
    expect(quantities(cart)).toEqual({ 5: 2, 6: 1 });
  });

  it('shows a new bottle also while the saved cart cannot be read', async () => {
    server.save({ 5: 2 });
    const cart = await loadedCart();
    const shown: unknown[] = [];
    cart.onChange(() => shown.push(quantities(cart)));
    server.journey = () => ({ lost: 'request' });
    cart.distrustSavedCart();
    cart.addProduct(bottle(6));
    await vi.advanceTimersByTimeAsync(10);
    expect(shown).toEqual([{ 5: 2, 6: 1 }]);
  });

  it.each([
    ['waits until a server that has broken off shows the saved lines again', 10_000, { 5: 2, 6: 1 }],
    ['saves in the end where the server never shows them', 600_000, { 6: 1 }],
  ])('%s', async (_, downForMs, saved) => {
    server.save({ 5: 2 });
    const cart = new Cart('delivery');
    cart.readSavedCart = async () => ({ result: API_ERROR.unknownError });
    cart.loadFromRemote(MERCHANT);
    await vi.advanceTimersByTimeAsync(10);
    cart.addProduct(bottle(6));
    await vi.advanceTimersByTimeAsync(downForMs);
    cart.readSavedCart = server.read;
    await vi.advanceTimersByTimeAsync(20_000);
    expect(server.quantities()).toEqual(saved);
  });

  it('empties the saved cart with one action and keeps the merchant', async () => {
    server.save({ 5: 2 });
    const cart = await loadedCart();
    cart.clear(true);
    await vi.advanceTimersByTimeAsync(10);
    expect(server.received).toEqual([{ merchantId: MERCHANT, actions: [{ action: 'ClearCart' }], content: [] }]);
    cart.clear();
    await vi.advanceTimersByTimeAsync(10);
    expect([server.received.length, cart.merchantId]).toEqual([1, null]);
  });
});
