import { type EntityReference } from '../../../web_platform/configuration/global_config';
import { type ScheduleWindow } from '../texts/schedule_texts';
import { BANK_PATIENCE_MS, type ApiCalls, type ServerRecord } from '../api/api_calls';
import { entityPath, type MaybeId } from '../api/api_path';

export interface OrderItem {
  /** For example "event_ticket". */
  item_type: string;
  item_id?: MaybeId;
  item_quantity?: number;
  [field: string]: unknown;
}

/** Orders of products. Each fails with the whole envelope, whose `errors` and `data` the checkout reads. */
export function transactions(api: ApiCalls) {
  return {
    getTotal: (customer: unknown, order: unknown, transaction_data: unknown, origin_url?: string) =>
      api.postJSON<ServerRecord>('transactions/get_total.json', { customer, order, transaction_data, origin_url }, true),
    placeOrder: (customer: { id?: MaybeId }, order: unknown, transaction_data: unknown, origin_url: string) =>
      api.postJSON<ServerRecord>('transactions', { customer_id: customer.id, customer, order, transaction_data, origin_url }, true, BANK_PATIENCE_MS),
    getOrderOptions: (merchant_id: MaybeId, offer_type: string, order: unknown) =>
      api.postJSON<{ order_options: ServerRecord[] }>('transactions/order_options.json', { merchant_id, offer_type, order }, true),
    getDeliveryTimes: (merchant_id: MaybeId, address: unknown, order: unknown) =>
      api.postJSON<ScheduleWindow[]>('transactions/delivery_times.json', { merchant_id, customer: { address }, order }, true),
    getPickupDays: (merchant_id: MaybeId, order: unknown) =>
      api.postJSON<ScheduleWindow[]>('transactions/pickup_days.json', { merchant_id, order, use_pickup_windows: true }, true),
    getCheckoutConfig: (entity: EntityReference) => api.getJSON<ServerRecord>(`${entityPath(entity)}/checkout/config.json`, {}, true),
  };
}

/** Event tickets and gift cards, which are paid without a cart. */
export function payments(api: ApiCalls) {
  return {
    previewOrder: (merchantId: MaybeId, order_items: OrderItem[]) =>
      api.getJSON<ServerRecord>('payments/customers/orders/preview', { payment_receiver: `${merchantId}_merchant`, order_items }),
    placeOrder: (merchantId: MaybeId, payment_method_id: MaybeId, order_items: OrderItem[]) =>
      api.postJSON<ServerRecord>(
        'payments/customers/orders',
        { payment_receiver: `${merchantId}_merchant`, payment_method_id, order_items },
        false,
        BANK_PATIENCE_MS,
      ),
    /** The customer's own, the newest first. */
    getSentOrders: (item_reference: string) => api.getJSON<ServerRecord[]>('payments/customers/orders/sent.json', { item_reference }),
  };
}

export function giftCards(api: ApiCalls) {
  return {
    getGiftCards: (merchant_id: MaybeId) => api.getJSON<{ gift_cards: ServerRecord[] }>('gifts/gift_cards/list.json', { merchant_id }),
    redeem: (gift_code: string, merchant_id: MaybeId) => api.postJSON<unknown>('gifts/gift_cards/redeem.json', { gift_code, merchant_id }),
  };
}
