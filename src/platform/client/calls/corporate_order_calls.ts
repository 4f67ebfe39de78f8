import type { CorporateOrderRecord, RecipientRecord } from '../../records/corporate_order_records';
import { apiPath, type MaybeId } from '../api_path';
import type { AnswerKind, ServerCalls } from '../server_calls';
import { BANK_PATIENCE_MS } from '../within_patience';

/** A company's order for many recipients. */
export function corporateOrders<Kind extends AnswerKind>(api: ServerCalls<Kind>) {
  const orders = (merchantId: MaybeId) => apiPath`merchants/${merchantId}/corporate_orders`;
  return {
    /** `products` are what each recipient gets, if the order doesn't hold them yet. */
    place: (merchantId: MaybeId, orderId: MaybeId, products: { cart_content?: unknown } = {}) =>
      api.postJSON<CorporateOrderRecord>(orders(merchantId) + apiPath`/${orderId}/place_order.json`, products, true, BANK_PATIENCE_MS),
    getCurrent: (merchantId: MaybeId) => api.getJSON<CorporateOrderRecord>(`${orders(merchantId)}/get_or_create.json`),
    get: (merchantId: MaybeId, orderId: MaybeId) => api.getJSON<CorporateOrderRecord>(orders(merchantId) + apiPath`/${orderId}.json`),
    updateProducts: (merchantId: MaybeId, orderId: MaybeId, cart_content: unknown) =>
      api.postJSON<CorporateOrderRecord>(orders(merchantId) + apiPath`/${orderId}/update_products.json`, { cart_content }),
    deleteRecipient: (merchantId: MaybeId, orderId: MaybeId, recipientId: MaybeId) =>
      api.tell('DELETE', orders(merchantId) + apiPath`/${orderId}/recipients/${recipientId}.json`),
    updateRecipient: (merchantId: MaybeId, orderId: MaybeId, recipientId: MaybeId, recipient: RecipientRecord) =>
      api.postJSON<RecipientRecord>(orders(merchantId) + apiPath`/${orderId}/recipients/${recipientId}.json`, recipient),
    createRecipient: (merchantId: MaybeId, orderId: MaybeId, recipient: RecipientRecord) =>
      api.postJSON<RecipientRecord>(orders(merchantId) + apiPath`/${orderId}/recipients.json`, recipient),
    uploadRecipients: (merchantId: MaybeId, orderId: MaybeId, recipients: unknown[]) =>
      api.postJSON<CorporateOrderRecord>(orders(merchantId) + apiPath`/${orderId}/recipients/upload_from_file.json`, { recipients }),
  };
}
