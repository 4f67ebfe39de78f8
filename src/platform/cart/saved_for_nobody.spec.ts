import { expect, it, vi } from 'vitest';
import { userSession } from '../client/user_session';
import { bottle, FakeCartServer, MERCHANT } from './fake_cart_server.testing';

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
