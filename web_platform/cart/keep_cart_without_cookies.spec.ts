import { afterEach, expect, it, vi } from 'vitest';
import { CartManager } from './cart_manager';
import { FakeCartServer, MERCHANT } from './fake_cart_server';
import { keepCartWithoutCookies } from './keep_cart_without_cookies';

afterEach(() => {
  vi.useRealTimers();
  localStorage.clear();
});

it.each([
  { what: 'fills the cart again on the next page of a browser without cookies', has_cookies: false, quantities: { 1: 2 } },
  { what: 'believes a server that knows the shopper', has_cookies: true, quantities: {} },
])('$what', async ({ has_cookies, quantities }) => {
  vi.useFakeTimers();
  const server = new FakeCartServer().install();
  server.save({ 1: 2 });
  const openPage = async () => {
    const manager = new CartManager();
    manager.cart.readSavedCart = server.read;
    keepCartWithoutCookies(manager, async () => ({ has_cookies }));
    manager.syncCart(MERCHANT);
    await vi.advanceTimersByTimeAsync(100);
  };
  await openPage();
  server.saved.clear();
  await openPage();
  expect(server.quantities()).toEqual(quantities);
});
