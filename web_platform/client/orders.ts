/*
 * Maps carts, totals, orders, payments, wine clubs, events, corporate orders and gift cards onto
 * server paths and fields. The caller holds the cart and the order and passes them in anew with
 * each call that needs them; nothing is remembered between pricing an order and placing it. No
 * argument is checked here, so a missing id goes straight into the path or the fields.
 */
import { API_ERROR } from './api_response';
import { type JSONRequests, path } from './json_requests';
import type { Address, SentCartItem, CreditCardToken, Entity, Identifier, Maybe, Order, OrderCustomer, OrderTotal, SuccessfulOrder } from './records';

interface WithCart {
  cart: { items: Record<string, unknown>[]; [field: string]: unknown };
}

interface SentOrder {
  /**
   * May be absent, so getSentOrders reads it with optional chaining and compares ids as strings: 7
   * matches "7", and an order without a receiver turns into "undefined" and drops out.
   */
  receiver?: { node_id?: Identifier };
  [field: string]: unknown;
}

/** Carts, totals, orders and what else costs money. A refused order or payment is an answer with a `result` other than 0. */
export function orderCalls({ getJSON, postJSON, SkippableMethod }: JSONRequests) {
  return {
    cartSync: {
      // Sends the changes and the cart's content together. get reads the same path without either.
      update: (merchant_id: Identifier, actions: unknown[], cart_content: SentCartItem[]) =>
        postJSON<WithCart>(path`cart/customer/${merchant_id}.json`, {
          actions,
          cart_content,
          ov_request_flag_cart_serialize_after_update: true,
        }),
      get: (merchant_id: Identifier) => getJSON<WithCart>(path`cart/customer/${merchant_id}.json`),
    },
    checkout: {
      options: (cart_content: SentCartItem[], current_merchant_id: Identifier, other_merchant_ids: Identifier[], offer_type: string, address?: unknown) =>
        getJSON('checkout/checkout_options.json', { cart_content, current_merchant_id, other_merchant_ids, offer_type, address }),
    },
    // Takes the same customer, order and origin_url as placeOrder, but the customer may still be
    // null when only a price is wanted.
    getTotal: (customer: Maybe<OrderCustomer>, order: Order, origin_url?: string) =>
      getJSON<OrderTotal>('transactions/get_total.json', { customer, order, origin_url }),
    // offer_type is sent twice, on its own and inside the order; both come from the same object,
    // so they can't disagree.
    getOrderOptions: (merchant_id: Identifier, order: Order) =>
      getJSON<{ order_options: unknown }>('transactions/order_options.json', { merchant_id, offer_type: order.offer_type, order }),
    // The address is nested in a customer, the shape that getTotal and placeOrder use, and that
    // customer is sent even when the address is null.
    getDeliveryTimes: (merchant_id: Identifier, address: Maybe<Address>, order: Order) =>
      getJSON('transactions/delivery_times.json', { merchant_id, customer: { address }, order }),
    getPickupDays: (merchant_id: Identifier, order: Order) => getJSON('transactions/pickup_days.json', { merchant_id, order, use_pickup_windows: true }),
    placeOrder: (customer_id: Identifier, customer: OrderCustomer, order: Order, origin_url?: string) =>
      postJSON<SuccessfulOrder>('transactions.json', { customer_id, customer, order, origin_url }),
    // The type is made plural by adding an s: { type: "merchant", id: 7 } gives
    // merchants/7/order_history.json. The inner template joins the two first, so the path tag
    // receives "merchants" as one value. The event calls do the same.
    getOrderHistory: ({ type, id }: Entity) => SkippableMethod(path`${`${type}s`}/${id}/order_history.json`)(),

    payments: {
      // Preview and placing name the receiver alike, as in "42_merchant", but only placing needs a
      // payment method.
      previewOrder: (merchant_id: Identifier, order_items: object[]) =>
        getJSON<{ payment_details: unknown }>('payments/customers/orders/preview', {
          payment_receiver: `${merchant_id}_merchant`,
          order_items,
        }),
      placeOrder: (merchant_id: Identifier, payment_method_id: Identifier, order_items: object[]) =>
        postJSON('payments/customers/orders', { payment_receiver: `${merchant_id}_merchant`, payment_method_id, order_items }),
      /** The orders that one receiver got; nothing when the server refuses. The receiver is named by its bare id. */
      getSentOrders: (payment_receiver: Identifier, item_reference: unknown) =>
        getJSON<SentOrder[]>('payments/customers/orders/sent.json', { item_reference }).then(({ result, data }) =>
          result === API_ERROR.success ? (data ?? []).filter(({ receiver }) => String(receiver?.node_id) === String(payment_receiver)) : undefined,
        ),
    },
    wineClubs: {
      getWineClubs: (merchant_id: Identifier) => getJSON(path`wine_clubs/${merchant_id}.json`),
      getSubscriptionInfo: (merchant_id: Identifier, club_id: Identifier) =>
        getJSON<{ club: unknown; subscription?: unknown }>(path`wine_clubs/${merchant_id}/${club_id}/subscription_details.json`),
      // The second id in the path is a plan's, while getSubscriptionInfo has a club's in that
      // place. Both have the type Identifier, so the compiler won't notice a mix-up.
      subscribe: (merchant_id: Identifier, plan_id: Identifier, offer_type: string, address_id: Maybe<Identifier>, payment_token: CreditCardToken) =>
        postJSON(path`wine_clubs/${merchant_id}/${plan_id}.json`, { customer: { address_id, payment_token }, order: { offer_type } }),
    },
    events: {
      getEvent: ({ type, id }: Entity, event_id: Identifier) => getJSON(path`${`${type}s`}/${id}/events/${event_id}.json`),
      // is_attending may be missing from the event that comes back, which isn't the same as false.
      attendToEvent: ({ type, id }: Entity, event_id: Identifier, attendance_status: unknown) =>
        postJSON<{ event: { is_attending?: boolean } }>(path`${`${type}s`}/${id}/events/${event_id}/customer_attendance.json`, {
          attendance_status,
        }),
    },
    corporateOrders: {
      get: (merchant_id: Identifier, corporate_order_id: Identifier) => getJSON(path`merchants/${merchant_id}/corporate_orders/${corporate_order_id}.json`),
      // The fixed name corporate_order stands where get has an id, so the caller needn't know the
      // id of the current order.
      getCurrentOrder: (merchant_id: Identifier) => getJSON(path`merchants/${merchant_id}/corporate_orders/corporate_order.json`),
      uploadRecipients: (merchant_id: Identifier, corporate_order_id: Identifier, recipients: object[]) =>
        postJSON(path`merchants/${merchant_id}/corporate_orders/${corporate_order_id}/recipients.json`, { recipients }),
      // The cart is sent along here; the order's id alone isn't all the server gets.
      placeOrder: (merchant_id: Identifier, corporate_order_id: Identifier, cart_content: SentCartItem[]) =>
        postJSON(path`merchants/${merchant_id}/corporate_orders/${corporate_order_id}/place_order.json`, { cart_content }),
      // One recipient has a path in the singular and the params are sent as they are;
      // uploadRecipients has the plural and wraps its list under recipients.
      updateRecipient: (merchant_id: Identifier, corporate_order_id: Identifier, recipient_id: Identifier, params: object) =>
        postJSON(path`merchants/${merchant_id}/corporate_orders/${corporate_order_id}/recipient/${recipient_id}.json`, params),
    },
  };
}

/** Gift cards, a part of the `merchants` family. */
export function giftCardCalls({ getJSON, postJSON }: JSONRequests) {
  // The store travels as a field in both calls, not in the path as with carts and corporate
  // orders.
  return {
    getGiftCards: (merchant_id: Identifier) => getJSON<{ gift_cards: unknown[] }>('gifts/gift_cards/list.json', { merchant_id }),
    redeemGiftCard: (merchant_id: Identifier, gift_code: string) => postJSON('gifts/gift_cards/redeem.json', { merchant_id, gift_code }),
  };
}
