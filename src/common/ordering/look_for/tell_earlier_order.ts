/**
 * For pages without a checkout: whoever has left one while his order was on its way, or just as it was answered, reads here
 * what has become of it. A file of its own, which is fetched when there is something to tell.
 */
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { type Id } from '../../../platform/records/product_records';
import { sameId } from '../../../platform/records/same_id';
import { orvaliaWidget } from '../../../platform/runtime/orvalia_widget';
import { callRemote } from '../../../platform/runtime/remote_calls';
import { type ApiCalls } from '../../api/api_calls';
import { SarvikApiService } from '../../api/sarvik_api_service';
import { shortId } from '../../filters/text_filters';
import { showToast } from '../../toasts/page_toast';
import { notedTrail } from './order_lookup';
import { noteThanks, storeOfCartOrder } from './sent_order_note';
import { findEarlierOrder } from './find_order';
import { type PlacedOnce } from './order_trail';

export { noteThanks };

/** `isOfFrame`: the cart's panel or another frame has sent it, see `earlier_panel_orders.ts`. */
export async function tellEarlierOrder(api: ApiCalls, kind: string, customerId: Id, isOfFrame = false): Promise<void> {
  const isCustomerHere = () => sameId(orvaliaWidget().customerManager?.customer.id, customerId);
  try {
    const placed = await (isOfFrame ? callRemote('Orders_findEarlier', { kind, customerId }) : findNotedOrder(kind, customerId, api));
    if (!placed) return;
    // Somebody else has signed in meanwhile.
    if (!isCustomerHere()) return;
    noteThanks(placed.id);
    const merchantId = storeOfCartOrder(kind);
    if (merchantId) orvaliaWidget().cartManager?.dispatchCartAction({ action_name: 'clearCart', action_params: { isOrdered: true, merchantId, customerId } });
    showToast(`Thank you! We've received your order #${shortId(placed.id)}.`, { isSticky: true });
  } catch (reason) {
    if (isCustomerHere()) showToast(String(reason), { isError: true, isSticky: true });
  }
}

/** Frames have an API client of their own. */
export function findNotedOrder(
  kind: string,
  customerId: Id,
  api: ApiCalls = new SarvikApiService(new ElementsConfigManager()),
): Promise<PlacedOnce | undefined> {
  return findEarlierOrder(notedTrail(api, kind, customerId));
}
