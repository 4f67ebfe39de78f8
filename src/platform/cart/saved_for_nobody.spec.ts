import { afterEach, expect, it, vi } from 'vitest';
import { userSession } from '../client/user_session';
import { bottle, FakeCartServer, MERCHANT, turn } from './fake_cart_server.testing';
import { readAfterAbsence } from './read_after_absence';

afterEach(() => vi.useRealTimers());

it.each([
  { what: 'saves a removal once more after its customer has signed in again', isRenewed: true, quantities: { 1: 2, 5: 1 } },
  { what: 'saves nothing twice for a customer whom the server has known all the time', isRenewed: false, quantities: { 1: 2, 2: 1, 5: 1 } },
])('$what', async ({ isRenewed, quantities }) => {
  const server = new FakeCartServer().install();
  server.save({ 1: 2, 2: 1 });
  const manager = server.openPage();
  manager.syncCart(MERCHANT);
  await vi.waitFor(() => expect(manager.getCart().numberOfProducts()).toBe(2));
  manager.removeFromCart({ product: bottle(2) });
  await vi.waitFor(() => expect(server.quantities()).toEqual({ 1: 2 }));
  // That was nobody's. The customer's own has a bottle more, from another device.
  server.save({ 1: 2, 2: 1, 5: 1 });
  userSession().afterRenewal!(isRenewed);
  await manager.readAgain();
  await manager.finishSaving();
  expect(server.quantities()).toEqual(quantities);
  expect(manager.getCart().numberOfProducts()).toBe(Object.keys(quantities).length);
});

it('puts nothing back that its customer has bought on another device, and signs in afterwards', async () => {
  const server = new FakeCartServer().install();
  const manager = server.openPage();
  readAfterAbsence(manager);
  manager.syncCart(MERCHANT);
  await vi.waitFor(() => expect(manager.isCartReady).toBe(true));
  manager.addToCart({ product: bottle(2) });
  await vi.waitFor(() => expect(server.quantities()).toEqual({ 2: 1 }));
  turn('hidden');
  server.save({});
  vi.setSystemTime(Date.now() + 3_600_000);
  turn('visible');
  // His cart is read once he has signed in.
  userSession().afterRenewal!(true);
  await vi.waitFor(() => expect(manager.getCart().numberOfProducts()).toBe(0));
  await manager.finishSaving();
  expect(server.quantities()).toEqual({});
});
