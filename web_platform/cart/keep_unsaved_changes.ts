/**
 * Carries what the server has not got over to the next page, or to another tab of the site. A shopper who adds a bottle
 * and follows a link or closes the tab at once, on a slow connection, leaves before the bottle has been sent.
 */
import { keepStored, readStored, removeStored } from '../client/page_storage';
import type { Identifier } from '../client/records';
import { sameId } from '../records/same_id';
import type { CartManager } from './cart_manager';
import { CART_READY } from './cart_manager_calls';
import type { DatedChanges } from './other_tabs';
import { UNSAVED_CART } from './stored_cart';

/** Older changes belong to another visit. */
const LONGEST_WAY_MS = 10 * 60_000;

interface LeftChanges {
  merchantId: Identifier;
  /** With the times by which tabs tell what is newer. */
  parts: DatedChanges[];
  leftAt: number;
}

export function keepUnsavedChanges(manager: CartManager): void {
  function takeOver(): void {
    const cart = manager.getCart();
    const left = read();
    const ours = left.filter(({ merchantId }) => sameId(merchantId, cart.merchantId));
    if (ours.length === 0) return;
    store(left.filter(changes => !ours.includes(changes)));
    for (const { parts } of ours) {
      if (manager.otherTabs) manager.otherTabs.takeOver(parts, cart);
      else for (const { changes } of parts) cart.repeatChanges(changes);
    }
  }

  window.addEventListener('pagehide', () => {
    const leftAt = Date.now();
    const left = manager.handOverChanges().map(({ merchantId, changes }) => ({
      merchantId,
      parts: manager.otherTabs?.withTimes(changes, merchantId) ?? [{ changes, time: leftAt }],
      leftAt,
    }));
    if (left.length) store([...read(), ...left]);
    // The other tabs need not wait for this one.
    manager.otherTabs?.tellSaved(manager.getCart());
  });
  window.addEventListener('pageshow', ({ persisted }) => {
    // The browser brought back a page as it was; the cart has moved on since.
    const { merchantId } = manager.getCart();
    if (persisted && merchantId != null) manager.syncCart(merchantId);
  });
  window.addEventListener(CART_READY, takeOver);
  // Another tab was left.
  window.addEventListener('storage', ({ key }) => key === UNSAVED_CART && manager.isCartReady && takeOver());
}

function store(left: LeftChanges[]): void {
  if (left.length) keepStored(UNSAVED_CART, JSON.stringify(left));
  else removeStored(UNSAVED_CART);
}

function read(): LeftChanges[] {
  try {
    const left = JSON.parse(readStored(UNSAVED_CART) ?? '[]') as LeftChanges[];
    return left.filter(({ leftAt }) => Date.now() - leftAt < LONGEST_WAY_MS);
  } catch {
    return [];
  }
}
