import { type EntityReference } from '../../../../web_platform/configuration/global_config';
import { type ScheduleWindow } from '../../../common/products/schedule_texts';
import { type ApiCalls, type ServerRecord } from './api_calls';
import { apiPath, entityPath, type Id } from './api_path';

export interface Addresses {
  addresses: ServerRecord[];
  new_address?: ServerRecord;
}

export interface OrderItem {
  /** For example "event_ticket". */
  item_type: string;
  item_id?: Id;
  item_quantity?: number;
  [field: string]: unknown;
}

/** Delivery addresses of the signed-in consumer. */
export function addressBook(api: ApiCalls) {
  const change = <Answer = Addresses>({ id }: { id?: Id }, changes: ServerRecord) => api.postJSON<Answer>(apiPath`users/customer/address/${id}.json`, changes);
  return {
    add: (address: object) => api.postJSON<Addresses>('users/customer/address.json', { default: true, address }),
    update: (address: { id?: Id }) => change<ServerRecord>(address, { ...address }),
    delete: ({ id }: { id?: Id }) => api.deleteJSON<Addresses>(apiPath`users/customer/address/${id}.json`),
    setDefault: (address: { id?: Id }) => change(address, { default: true }),
    setDefaultBilling: (address: { id?: Id }) => change(address, { default_billing_address: true }),
  };
}

/** Orders of products. Each fails with the whole envelope, whose `errors` and `data` the checkout reads. */
export function transactions(api: ApiCalls) {
  return {
    getTotal: (customer: unknown, order: unknown, transaction_data: unknown, origin_url: string) =>
      api.postJSON<ServerRecord>('transactions/get_total.json', { customer, order, transaction_data, origin_url }, true),
    placeOrder: (customer: { id?: Id }, order: unknown, transaction_data: unknown, origin_url: string) =>
      api.postJSON<ServerRecord>('transactions', { customer_id: customer.id, customer, order, transaction_data, origin_url }, true),
    getOrderOptions: (merchant_id: Id, offer_type: string, order: unknown) =>
      api.postJSON<{ order_options: ServerRecord[] }>('transactions/order_options.json', { merchant_id, offer_type, order }, true),
    getDeliveryTimes: (merchant_id: Id, address: unknown, order: unknown) =>
      api.postJSON<ScheduleWindow[]>('transactions/delivery_times.json', { merchant_id, customer: { address }, order }, true),
    getPickupDays: (merchant_id: Id, order: unknown) =>
      api.postJSON<ScheduleWindow[]>('transactions/pickup_days.json', { merchant_id, order, use_pickup_windows: true }, true),
    getCheckoutConfig: (entity: EntityReference) => api.getJSON<ServerRecord>(`${entityPath(entity)}/checkout/config.json`, {}, true),
  };
}

/** Event tickets and gift cards, which are paid without a cart. */
export function payments(api: ApiCalls) {
  return {
    previewOrder: (merchantId: Id, order_items: OrderItem[]) =>
      api.getJSON<ServerRecord>('payments/customers/orders/preview', { payment_receiver: `${merchantId}_merchant`, order_items }),
    placeOrder: (merchantId: Id, payment_method_id: Id, order_items: OrderItem[]) =>
      api.postJSON<ServerRecord>('payments/customers/orders', { payment_receiver: `${merchantId}_merchant`, payment_method_id, order_items }),
  };
}

export function giftCards(api: ApiCalls) {
  return {
    redeem: (gift_code: string, merchant_id: Id) => api.postJSON<unknown>('gifts/gift_cards/redeem.json', { gift_code, merchant_id }),
  };
}

export interface InvoiceOptions {
  ransackCriteria?: ServerRecord;
  withFullData?: boolean;
  sort?: unknown;
}

export function invoices(api: ApiCalls) {
  return {
    fetchInvoices: (entity: EntityReference, skip = 0, limit = 10, { ransackCriteria, withFullData, sort }: InvoiceOptions = {}) =>
      api.getJSON<{ invoices: ServerRecord[]; count: number }>(`${entityPath(entity)}/payments/invoices/sent.json`, {
        skip,
        limit,
        ransack_criteria: ransackCriteria,
        with_full_data: withFullData,
        sort,
        with_count: true,
      }),
    fetchInvoice: (entity: EntityReference, invoiceId: Id) =>
      api.getJSON<ServerRecord>(entityPath(entity) + apiPath`/payments/invoices/sent/${invoiceId}.json`, { with_orders: true }),
    charge: (entity: EntityReference, invoiceId: Id, parameters: { payment_method_id: Id }) =>
      api.postJSON<{ error_message?: string }>(entityPath(entity) + apiPath`/payments/invoices/sent/${invoiceId}/charge.json`, parameters),
  };
}

export function orderHistory(api: ApiCalls) {
  return {
    fetchOrders: (entity: EntityReference, skip = 0, limit = 20, query = '') =>
      api.getJSON<{ orders: ServerRecord[]; orders_count: number }>(`${entityPath(entity)}/order_history.json`, { skip, limit, query }),
    fetchOrder: (entity: EntityReference, orderId: Id) => api.getJSON<ServerRecord>(entityPath(entity) + apiPath`/order_history/${orderId}.json`),
    itemStatus: (entity: EntityReference) => api.getJSON<ServerRecord>(`${entityPath(entity)}/order_history/item_status.json`),
  };
}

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
