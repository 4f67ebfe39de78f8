/**
 * For pages without a checkout: whoever has left one while his order was on its way, or just as it was answered, reads here
 * what has become of it. A file of its own, which is fetched when there is something to tell.
 */
import { type Id } from '../../platform/records/product_records';
import { sameId } from '../../platform/records/same_id';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { type ApiCalls } from '../api/api_calls';
import { shortId } from '../filters/text_filters';
import { showToast } from '../toasts/page_toast';
import { noteThanks } from './order_note';
import { findEarlierOrder } from './order_placement';
import { trailOfProducts } from './placed_products';

export async function tellEarlierOrder(api: ApiCalls, merchantId: Id, customerId: Id): Promise<void> {
  const isCustomerHere = () => sameId(orvaliaWidget().customerManager?.customer.id, customerId);
  try {
    const placed = await findEarlierOrder(trailOfProducts(api, merchantId, customerId));
    if (!placed) return;
    // Somebody else has signed in meanwhile.
    if (!isCustomerHere()) return;
    noteThanks(placed.id);
    orvaliaWidget().cartManager?.dispatchCartAction({ action_name: 'clearCart', action_params: { isOrdered: true, merchantId, customerId } });
    showToast(`Thank you! We've received your order #${shortId(placed.id)}.`, { isSticky: true });
  } catch (reason) {
    if (isCustomerHere()) showToast(String(reason), { isError: true, isSticky: true });
  }
}
