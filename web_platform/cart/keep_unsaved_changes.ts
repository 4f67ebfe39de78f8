/**
 * Carries what the server has not got over to the next page. A shopper who adds a bottle and follows a link at once,
 * on a slow connection, leaves before the bottle has been sent.
 */
import type { Identifier } from '../client/records';
import { sameId } from '../records/same_id';
import type { CartManager } from './cart_manager';
import { CART_READY } from './cart_manager_calls';
import { hasChanges, type CartChanges } from './unsaved_changes';

const STORAGE_KEY = 'ov_unsavedCart';
/** Older changes belong to another visit. */
const LONGEST_WAY_MS = 10 * 60_000;

interface LeftChanges {
  merchantId: Identifier;
  changes: CartChanges;
  time: number;
}

export function keepUnsavedChanges(manager: CartManager): void {
  window.addEventListener('pagehide', () => {
    const cart = manager.getCart();
    const changes = cart.handOverChanges();
    if (cart.merchantId != null && hasChanges(changes)) store({ merchantId: cart.merchantId, changes, time: Date.now() });
    // The other tabs need not wait for this one.
    manager.otherTabs?.tellSaved(cart);
  });
  window.addEventListener('pageshow', ({ persisted }) => {
    // The browser brought back a page as it was; the cart has moved on since.
    const { merchantId } = manager.getCart();
    if (persisted && merchantId != null) manager.syncCart(merchantId);
  });
  window.addEventListener(CART_READY, () => {
    const cart = manager.getCart();
    const left = read();
    if (!left || !sameId(left.merchantId, cart.merchantId)) return;
    sessionStorage.removeItem(STORAGE_KEY);
    if (Date.now() - left.time < LONGEST_WAY_MS) cart.repeatChanges(left.changes);
  });
}

function store(left: LeftChanges): void {
  try {
    sessionStorage.setItem(STORAGE_KEY, JSON.stringify(left));
  } catch {
    // Full or forbidden. The request that is under way may still arrive.
  }
}

function read(): LeftChanges | undefined {
  try {
    return JSON.parse(sessionStorage.getItem(STORAGE_KEY) ?? 'null') ?? undefined;
  } catch {
    return undefined;
  }
}
