import { type CartStore } from '../platform/cart/cart_store';
import { type Id } from '../platform/records/product_records';
import { orvaliaWidget } from '../platform/runtime/orvalia_widget';
import { fetchAPI } from '../platform/runtime/resource_storage';
import { findAction } from '../common/action_names';
import { switchStore } from './deployers/switch_store';

/** What a widget's page leaves to the merchant's, whose cart, store and pages these are. False for any other action. */
export function performOnPage(name: string, given: unknown, cart: () => CartStore): boolean {
  const params = Object(given) as Record<string, unknown>;
  switch (findAction(name)?.name) {
    case 'addToCart':
      cart().processAddToCartAppAction(params);
      return true;
    case 'changeMerchant':
      if (params['merchant_id']) switchStore({ merchant: { id: params['merchant_id'] as Id } });
      return true;
    case 'openConsumerPage':
      void openConsumerPage(params['id'] as Id);
      return true;
    default:
      return false;
  }
}

/** A page that the merchant wrote, by its place on the site. */
async function openConsumerPage(id: Id): Promise<void> {
  const { configManager } = orvaliaWidget();
  const answer = await fetchAPI<{ page_slug: string }>(`merchants/${configManager?.mainMerchantId}/pages/${encodeURIComponent(id)}.json`);
  if (answer?.data?.page_slug) window.location.assign(`/pages/${encodeURIComponent(answer.data.page_slug)}`);
}
