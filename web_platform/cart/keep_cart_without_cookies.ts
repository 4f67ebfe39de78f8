/**
 * Many phones keep no cookies of the API host on a merchant's site. To the server each page is then another shopper,
 * with an empty cart. So the site keeps a copy of the cart, and a page on which the server finds nothing fills it again.
 * It makes sure first that the cookie is missing: otherwise the cart was ordered or emptied elsewhere.
 */
import { keepStored, readStored, removeStored } from '../client/page_storage';
import type { Identifier } from '../client/records';
import { sameId } from '../records/same_id';
import { hasCookies } from '../runtime/remote_shortcuts';
import type { CartManager } from './cart_manager';
import { CART_CHANGED, CART_READY } from './cart_manager_calls';
import type { CartLine } from './cart_records';
import { CART_COPY } from './stored_cart';

/** As long as the server would remember a cart. */
const LONGEST_WAY_MS = 30 * 24 * 60 * 60_000;

interface CartCopy {
  merchantId: Identifier;
  lines: [key: string, line: CartLine][];
  time: number;
}

export function keepCartWithoutCookies(manager: CartManager, askForCookies = hasCookies): void {
  let isAsking = false;

  async function fillAgain(): Promise<void> {
    const cart = manager.getCart();
    const copy = read();
    if (isAsking || !copy || !cart.isCartEmpty() || !sameId(copy.merchantId, cart.merchantId)) return;
    isAsking = true;
    const answer = await askForCookies().catch(() => undefined);
    isAsking = false;
    if (answer?.has_cookies) removeStored(CART_COPY);
    else if (answer && cart === manager.getCart() && sameId(copy.merchantId, cart.merchantId)) {
      cart.repeatChanges({ isCleared: false, lines: copy.lines.map(([key, line]) => [key, line, true]) });
    }
  }

  window.addEventListener(CART_READY, () => void fillAgain());
  for (const event of [CART_CHANGED, 'pagehide']) {
    window.addEventListener(event, () => manager.isCartReady && !isAsking && keep(manager));
  }
}

function keep(manager: CartManager): void {
  const { merchantId, products } = manager.getCart();
  const lines = Object.entries(products);
  if (merchantId != null && lines.length) keepStored(CART_COPY, JSON.stringify({ merchantId, lines, time: Date.now() } satisfies CartCopy));
  else removeStored(CART_COPY);
}

function read(): CartCopy | undefined {
  try {
    const copy = JSON.parse(readStored(CART_COPY) ?? 'null') as CartCopy | null;
    return copy && Date.now() - copy.time < LONGEST_WAY_MS ? copy : undefined;
  } catch {
    return undefined;
  }
}
