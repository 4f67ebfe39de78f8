import type { Id } from '../../records/product_records';
import type { PriceDescriptor } from '../records';
import type { AnswerKind, ServerCalls } from '../server_calls';
import type { StoredPaymentMethod } from './payment_method_calls';
import { BANK_PATIENCE_MS } from '../within_patience';

export interface OrderItem {
  /** For example "event_ticket". */
  item_type: string;
  item_id?: Id | undefined;
  item_quantity?: number;
  [field: string]: unknown;
}

export interface PaymentDetails {
  price_descriptors?: readonly Readonly<PriceDescriptor>[];
  total_amount?: { units?: number };
}

export interface ItemOrder {
  id: Id;
  receiver?: { node_id?: Id };
  order_items?: { number_of_units?: number; description?: string }[];
  payment_method?: StoredPaymentMethod;
  payment_details?: PaymentDetails;
}

/** Event tickets and gift cards, which are paid without a cart. */
export function itemOrders<Kind extends AnswerKind>(api: ServerCalls<Kind>) {
  return {
    previewOrder: (merchantId: Id | undefined, order_items: object[]) =>
      api.getJSON<{ payment_details?: PaymentDetails }>('payments/customers/orders/preview', { payment_receiver: `${merchantId}_merchant`, order_items }),
    placeOrder: (merchantId: Id | undefined, payment_method_id: Id | undefined, order_items: object[]) =>
      api.postJSON<ItemOrder>(
        'payments/customers/orders',
        { payment_receiver: `${merchantId}_merchant`, payment_method_id, order_items },
        true,
        BANK_PATIENCE_MS,
      ),
    /** The customer's own, the newest first. */
    getSentOrders: (item_reference: unknown) => api.getJSON<ItemOrder[]>('payments/customers/orders/sent.json', { item_reference }),
  };
}
