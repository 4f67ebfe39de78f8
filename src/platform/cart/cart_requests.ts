/** A merchant's page has no API client; the hidden inner frame sends its requests. */
import { apiPath } from '../client/api_path';
import type { ApiResponse } from '../client/api_response';
import type { SarvikClient } from '../client/sarvik';
import { fetchAPI, postAPI } from '../runtime/resource_storage';
import type { Id } from '../records/product_records';

const pathOf = (merchantId: Id) => apiPath`cart/customer/${merchantId}.json`;

export function fetchSavedCart(merchantId: Id): Promise<unknown> {
  return fetchAPI(pathOf(merchantId));
}

export function installCartSync(): void {
  const client = (window.Sarvik ??= {} as SarvikClient);
  client.cartSync ??= {
    update: (merchantId: Id, actions: unknown[], cart_content: unknown[]) =>
      postAPI(pathOf(merchantId), { actions, cart_content, ov_request_flag_cart_serialize_after_update: true }) as Promise<ApiResponse>,
  } as SarvikClient['cartSync'];
}
