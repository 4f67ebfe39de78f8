import { type ApiCalls, type ServerRecord } from '../core/api/api_calls';
import { apiPath, type Id } from '../core/api/api_path';

/** A company's order for many recipients. */
export function corporateOrders(api: ApiCalls) {
  const orders = (merchantId: Id) => apiPath`merchants/${merchantId}/corporate_orders`;
  return {
    place: (merchantId: Id, orderId: Id) => api.postJSON<ServerRecord>(orders(merchantId) + apiPath`/${orderId}/place_order.json`),
    getCurrent: (merchantId: Id) => api.getJSON<ServerRecord>(`${orders(merchantId)}/get_or_create.json`),
    get: (merchantId: Id, orderId: Id) => api.getJSON<ServerRecord>(orders(merchantId) + apiPath`/${orderId}.json`),
    updateProducts: (merchantId: Id, orderId: Id, cart_content: unknown) =>
      api.postJSON<ServerRecord>(orders(merchantId) + apiPath`/${orderId}/update_products.json`, { cart_content }),
    deleteRecipient: (merchantId: Id, orderId: Id, recipientId: Id) => api.deleteJSON(orders(merchantId) + apiPath`/${orderId}/recipients/${recipientId}.json`),
    updateRecipient: (merchantId: Id, orderId: Id, recipientId: Id, recipient: ServerRecord) =>
      api.postJSON<ServerRecord>(orders(merchantId) + apiPath`/${orderId}/recipients/${recipientId}.json`, recipient),
    createRecipient: (merchantId: Id, orderId: Id, recipient: ServerRecord) =>
      api.postJSON<ServerRecord>(orders(merchantId) + apiPath`/${orderId}/recipients.json`, recipient),
    uploadRecipients: (merchantId: Id, orderId: Id, recipients: unknown[]) =>
      api.postJSON<ServerRecord>(orders(merchantId) + apiPath`/${orderId}/recipients/upload_from_file.json`, { recipients }),
  };
}
