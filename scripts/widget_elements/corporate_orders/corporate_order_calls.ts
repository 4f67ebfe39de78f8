import { BANK_PATIENCE_MS, type ApiCalls, type ServerRecord } from '../../common/api/api_calls';
import { apiPath, type MaybeId } from '../../common/api/api_path';

/** A company's order for many recipients. */
export function corporateOrders(api: ApiCalls) {
  const orders = (merchantId: MaybeId) => apiPath`merchants/${merchantId}/corporate_orders`;
  return {
    place: (merchantId: MaybeId, orderId: MaybeId) =>
      api.postJSON<ServerRecord>(orders(merchantId) + apiPath`/${orderId}/place_order.json`, {}, false, BANK_PATIENCE_MS),
    getCurrent: (merchantId: MaybeId) => api.getJSON<ServerRecord>(`${orders(merchantId)}/get_or_create.json`),
    get: (merchantId: MaybeId, orderId: MaybeId) => api.getJSON<ServerRecord>(orders(merchantId) + apiPath`/${orderId}.json`),
    updateProducts: (merchantId: MaybeId, orderId: MaybeId, cart_content: unknown) =>
      api.postJSON<ServerRecord>(orders(merchantId) + apiPath`/${orderId}/update_products.json`, { cart_content }),
    deleteRecipient: (merchantId: MaybeId, orderId: MaybeId, recipientId: MaybeId) =>
      api.deleteJSON(orders(merchantId) + apiPath`/${orderId}/recipients/${recipientId}.json`),
    updateRecipient: (merchantId: MaybeId, orderId: MaybeId, recipientId: MaybeId, recipient: ServerRecord) =>
      api.postJSON<ServerRecord>(orders(merchantId) + apiPath`/${orderId}/recipients/${recipientId}.json`, recipient),
    createRecipient: (merchantId: MaybeId, orderId: MaybeId, recipient: ServerRecord) =>
      api.postJSON<ServerRecord>(orders(merchantId) + apiPath`/${orderId}/recipients.json`, recipient),
    uploadRecipients: (merchantId: MaybeId, orderId: MaybeId, recipients: unknown[]) =>
      api.postJSON<ServerRecord>(orders(merchantId) + apiPath`/${orderId}/recipients/upload_from_file.json`, { recipients }),
  };
}
