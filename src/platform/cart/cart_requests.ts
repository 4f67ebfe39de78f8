/** A merchant's page has no API client; the hidden inner frame sends its requests. */
import { apiPath } from '../client/api_path';
import type { ApiResponse } from '../client/api_response';
import type { Identifier } from '../client/records';
import type { SarvikClient } from '../client/sarvik';
import { fetchAPI, postAPI } from '../runtime/resource_storage';

const pathOf = (merchantId: Identifier) => apiPath`cart/customer/${merchantId}.json`;

export function fetchSavedCart(merchantId: Identifier): Promise<unknown> {
  return fetchAPI(pathOf(merchantId));
}

export function installCartSync(): void {
  const client = (window.Sarvik ??= {} as SarvikClient);
  client.cartSync ??= {
    update: (merchantId: Identifier, actions: unknown[], cart_content: unknown[]) =>
      postAPI(pathOf(merchantId), { actions, cart_content, ov_request_flag_cart_serialize_after_update: true }) as Promise<ApiResponse>,
  } as SarvikClient['cartSync'];
}
