import { expect, it, vi } from 'vitest';
import { bottle, FakeCartServer, MERCHANT, turn } from './fake_cart_server.testing';
import { keepUnsavedChanges, leaveAddition } from './keep_unsaved_changes';

it('adds what a later page could not to the cart of now when "Back" brings the one before as it was', async () => {
  const server = new FakeCartServer().install();
  server.save({ 1: 1 });
  const manager = server.openPage();
  keepUnsavedChanges(manager);
  manager.syncCart(MERCHANT);
  await vi.waitUntil(() => manager.isCartReady);
  window.dispatchEvent(new Event('pagehide'));
  turn('hidden');

  server.save({ 1: 1, 2: 1 });
  leaveAddition(bottle(3));
  turn('visible');
  window.dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }));
  await vi.waitUntil(() => manager.isCartReady && !manager.cart.isSaving);
  expect(server.quantities()).toEqual({ 1: 1, 2: 1, 3: 1 });
});
