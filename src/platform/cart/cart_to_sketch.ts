import { readStored } from '../client/page_storage';
import { currentStore } from '../runtime/chosen_store';
import { orvaliaWidget } from '../runtime/orvalia_widget';
import { onceInWindow } from '../window/window_store';
import { serverCartOf, type ServerCart } from './cart_records';
import { fetchSavedCart } from './cart_requests';
import { UNSAVED_CART } from './stored_cart';

/**
 * The saved cart as it is while a page starts, to be shown at once. The page's own cart is read later, when it hears what
 * other tabs change. Nothing when that cart is there, or the last page has left changes that the server doesn't know.
 */
export async function cartToSketch(): Promise<ServerCart | undefined> {
  const merchantId = currentStore();
  if (!merchantId || orvaliaWidget().cartManager?.isCartReady || readStored(UNSAVED_CART)) return undefined;
  return onceInWindow('cart to sketch', async () => serverCartOf(await fetchSavedCart(merchantId)));
}
