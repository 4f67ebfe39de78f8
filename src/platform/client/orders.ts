import { API_ERROR } from './api_response';
import { corporateOrders } from './calls/corporate_order_calls';
import { events } from './calls/event_calls';
import { giftCards } from './calls/gift_card_calls';
import { itemOrders } from './calls/item_order_calls';
import { wineClubs } from './calls/wine_club_calls';
import { apiPath } from './api_path';
import { type JSONRequests } from './json_requests';
import { envelopeCalls } from './server_calls';
import type { Address, SentCartItem, CreditCardToken, Entity, Maybe, Order, OrderCustomer, OrderTotal, SuccessfulOrder } from './records';
import type { Id } from '../records/product_records';

interface WithCart {
  cart: { items: Record<string, unknown>[]; [field: string]: unknown };
}

/** Carts, totals, orders and what else costs money. A refused order or payment is an answer with a `result` other than 0. */
export function orderCalls(requests: JSONRequests) {
  const { getJSON, postJSON, SkippableMethod } = requests;
  const api = envelopeCalls(requests);
  const sentItems = itemOrders(api);
  const clubs = wineClubs(api);
  const gifts = corporateOrders(api);

  return {
    cartSync: {
      update: (merchant_id: Id, actions: unknown[], cart_content: SentCartItem[]) =>
        postJSON<WithCart>(apiPath`cart/customer/${merchant_id}.json`, {
          actions,
          cart_content,
          ov_request_flag_cart_serialize_after_update: true,
        }),
      get: (merchant_id: Id) => getJSON<WithCart>(apiPath`cart/customer/${merchant_id}.json`),
    },
    checkout: {
      options: (cart_content: SentCartItem[], current_merchant_id: Id, other_merchant_ids: Id[], offer_type: string, address?: unknown) =>
        getJSON('checkout/checkout_options.json', { cart_content, current_merchant_id, other_merchant_ids, offer_type, address }),
    },
    getTotal: (customer: Maybe<OrderCustomer>, order: Order, origin_url?: string) =>
      getJSON<OrderTotal>('transactions/get_total.json', { customer, order, origin_url }),
    getOrderOptions: (merchant_id: Id, order: Order) =>
      getJSON<{ order_options: unknown }>('transactions/order_options.json', { merchant_id, offer_type: order.offer_type, order }),
    getDeliveryTimes: (merchant_id: Id, address: Maybe<Address>, order: Order) =>
      getJSON('transactions/delivery_times.json', { merchant_id, customer: { address }, order }),
    getPickupDays: (merchant_id: Id, order: Order) => getJSON('transactions/pickup_days.json', { merchant_id, order, use_pickup_windows: true }),
    placeOrder: (customer_id: Id, customer: OrderCustomer, order: Order, origin_url?: string) =>
      postJSON<SuccessfulOrder>('transactions.json', { customer_id, customer, order, origin_url }),
    getOrderHistory: ({ type, id }: Entity) => SkippableMethod(apiPath`${`${type}s`}/${id}/order_history.json`)(),

    payments: {
      ...sentItems,
      /** The orders that one receiver got; nothing when the server refuses. The receiver is named by its bare id. */
      getSentOrders: (payment_receiver: Id, item_reference: unknown) =>
        sentItems
          .getSentOrders(item_reference)
          .then(({ result, data }) =>
            result === API_ERROR.success ? (data ?? []).filter(({ receiver }) => String(receiver?.node_id) === String(payment_receiver)) : undefined,
          ),
    },
    wineClubs: {
      ...clubs,
      subscribe: (merchant_id: Id, plan_id: Id, offer_type: string, address_id: Maybe<Id>, payment_token: CreditCardToken) =>
        clubs.subscribe(merchant_id, plan_id, { customer: { address_id, payment_token }, order: { offer_type } }),
    },
    events: events(api),
    corporateOrders: {
      get: gifts.get,
      getCurrentOrder: (merchant_id: Id) => getJSON(apiPath`merchants/${merchant_id}/corporate_orders/corporate_order.json`),
      uploadRecipients: (merchant_id: Id, corporate_order_id: Id, recipients: object[]) =>
        postJSON(apiPath`merchants/${merchant_id}/corporate_orders/${corporate_order_id}/recipients.json`, { recipients }),
      placeOrder: (merchant_id: Id, corporate_order_id: Id, cart_content: SentCartItem[]) => gifts.place(merchant_id, corporate_order_id, { cart_content }),
      updateRecipient: (merchant_id: Id, corporate_order_id: Id, recipient_id: Id, params: object) =>
        postJSON(apiPath`merchants/${merchant_id}/corporate_orders/${corporate_order_id}/recipient/${recipient_id}.json`, params),
    },
  };
}

/** Gift cards, a part of the `merchants` family. */
export function giftCardCalls(requests: JSONRequests) {
  const { getGiftCards, redeem } = giftCards(envelopeCalls(requests));
  return {
    getGiftCards,
    redeemGiftCard: (merchant_id: Id, gift_code: string) => redeem(gift_code, merchant_id),
  };
}
