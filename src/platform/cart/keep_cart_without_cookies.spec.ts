import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { CartManager } from './cart_manager';
import { bottle, FakeCartServer, MERCHANT } from './fake_cart_server.testing';
import { keepCartWithoutCookies } from './keep_cart_without_cookies';

let server: FakeCartServer;
let answer: { has_cookies: boolean } | null;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockReturnValue();
  server = new FakeCartServer().install();
});
afterEach(() => {
  vi.useRealTimers();
  localStorage.clear();
});

/** To the server each page is another shopper. */
async function openPage(merchantId = MERCHANT): Promise<CartManager> {
  const manager = server.openPage();
  keepCartWithoutCookies(manager, async () => answer);
  manager.syncCart(merchantId);
  await vi.advanceTimersByTimeAsync(100);
  return manager;
}

it.each([
  { what: 'fills the cart again on the next page of a browser without cookies', has_cookies: false, quantities: { 1: 2 } },
  { what: 'believes a server that knows the shopper', has_cookies: true, quantities: {} },
])('$what', async ({ has_cookies, quantities }) => {
  answer = { has_cookies };
  server.save({ 1: 2 });
  await openPage();
  server.saved.clear();
  await openPage();
  expect(server.quantities()).toEqual(quantities);
});

it('keeps the copy while the line is down, and while the shopper looks at another store', async () => {
  answer = { has_cookies: false };
  server.save({ 1: 2 });
  await openPage();
  server.saved.clear();
  await openPage(102);

  answer = null;
  server.journey = () => ({ lost: 'request' });
  const manager = await openPage();
  manager.addToCart({ product: bottle(3) });
  answer = { has_cookies: false };
  server.journey = () => ({});
  await vi.advanceTimersByTimeAsync(60_000);
  expect(server.quantities()).toEqual({ 1: 2, 3: 1 });
});
