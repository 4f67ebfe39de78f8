import { type Id } from '../records/product_records';

/** What a caller may leave out; the server gets an empty value. */
export type Maybe<Value> = Value | null | undefined;

/** Text in the server's own date format. */
export type DateTime = string;

export type OfferType = 'pick_up' | 'delivery' | 'shipping' | 'purchase_order';

/** 32 lower-case hexadecimal digits that name a merchant's site or app. */
export type ApiKey = string;

/** A host of ours, the switch that names it, or an address that holds the switch. */
export type ApiHost = string;

export type GUID = string;

/** More may ride along for the widgets; the client ignores it. */
export interface InitParams {
  api_key: ApiKey;
  api_host?: ApiHost;
  api_guid?: GUID;
}

export interface WidgetManifest {
  /** Address of the script that builds the widget. */
  entry_point: string;
}

/** What the server keeps for the address of a page. */
export interface UrlData {
  widget_input: {
    url: string;
    last_update: DateTime;
    created_at: DateTime;
    hits: number;
    data: Record<string, unknown>;
  };
}

/** An owner of events and orders; `type` is "merchant" or "distributor". */
export interface Entity {
  id: Id;
  type: string;
}

export interface Coordinates {
  lat: number;
  lng: number;
}

// ---- Customers

export interface Address {
  id?: Id;
  title?: string;
  recipient_name?: string;
  street_address?: string;
  /** Older answers name the street so and leave `street_address` out. */
  street?: string;
  apt?: string;
  city?: string;
  state?: string;
  zipcode?: string;
  default?: boolean;
  default_billing_address?: boolean;
  /** Typed by hand, unknown to the map service. */
  manual_address?: boolean;
  /** The address on one line, in answers about orders. */
  full_address?: string;
}

export interface CustomerInfo {
  id: Id;
  name?: string;
  image?: string;
  phone_number?: string;
  date_of_birth?: DateTime;
  addresses?: Address[];
  billing_addresses?: Address[];
  default_address?: Address;
  billing_address?: Address;
}

/** The payment gateway's name for a stored card. */
export type CreditCardToken = string;

export interface CreditCard {
  token: CreditCardToken;
  bin?: string;
  card_type?: string;
  /** 1 to 12. */
  expiration_month?: number;
  /** Four digits. */
  expiration_year?: string;
  last_4?: string;
  image_url?: string;
  default?: boolean;
}

export interface CustomerUser {
  id: number;
  email?: string;
  customer_info?: CustomerInfo;
  credit_cards?: CreditCard[];
}

export interface UserDetails {
  /** The payment gateway's client token. */
  Token: string;
  customer_user: CustomerUser;
}

// ---- Products and stores

export interface Merchant {
  id: Id;
  name?: string;
  address?: Address & { location?: { /** Longitude first. */ coordinates: [number, number] } };
  app_info?: { unified_link?: string };
  [field: string]: unknown;
}

export interface SearchParams {
  /** Largest distance from the shopper at which an offer counts. */
  radius?: number;
  text?: string;
  name?: string;
  names?: string[];
  ids?: Id[];
  basic_category?: string;
  views?: string;
  tag?: string;
  tags?: string[];
  skip?: number;
  limit?: number;
  /** A field and a direction: "name ASC". */
  order?: string;
  [filter: string]: unknown;
}

/** A store's id as text, or where the shopper is. */
export type SearchPreviewInitParams = string | Coordinates;

export interface SearchPreviewParams {
  offer_type: string;
  radius?: number;
  text?: string;
  [filter: string]: unknown;
}

// ---- Carts and orders

export interface SentCartItem {
  product_id?: Id;
  option_id?: Id;
  quantity: number;
  product_modifiers?: unknown;
  stock_unit?: unknown;
  stored_item_action?: unknown;
}

export interface OrderedProduct {
  product_id?: Id;
  option_id?: Id;
  merchant_id?: Id;
  price?: number;
  quantity?: number;
  product_modifiers?: unknown;
}

export interface TimeWindow {
  start: DateTime;
  end: DateTime;
}

export interface Order {
  offer_type: OfferType;
  tip?: number;
  coupon?: string;
  add_delivery_fee?: boolean;
  products: { product: OrderedProduct }[];
  is_a_gift?: boolean;
  delivery_window?: TimeWindow;
  pickup_window?: TimeWindow;
  pickup_day?: DateTime;
  gift_note?: string;
  gift_phone_number?: string;
  gift_name?: string;
  order_note?: string;
  attach_note?: boolean;
  gift_card_data?: unknown;
}

/** Who orders. A total needs no more than the address. */
export interface OrderCustomer {
  id?: Id;
  phone_number?: string;
  address?: Address;
  /** A stored card, or a new one that may be kept. */
  payment_method?: { token: CreditCardToken } | { nonce: string; remember?: boolean };
}

/** A line of the bill, for display. */
export interface PriceDescriptor {
  key?: string;
  title: string;
  value: string;
}

export interface SuccessfulOrder {
  order: {
    id: string;
    type: OfferType;
    transaction_id?: string;
    /** The amount without tax and tip. */
    subtotal_amount?: number;
    original_subtotal_amount?: number;
    discount_amount?: number;
    tax_amount?: number;
    tip_amount?: number;
    total_amount?: number;
    store_credit_earned?: number;
    store_credit_used?: number;
    order_note?: string;
    price_descriptors?: PriceDescriptor[];
  };
  user: {
    id: number;
    name?: string;
    phone?: string;
    /** Absent when the order is picked up. */
    delivery_address?: Address;
  };
  customer_user: CustomerUser;
}

export interface OrderTotal {
  tax?: number;
  discount?: number;
  discounted_subtotal_amount?: number;
  store_credit_used?: number;
  delivery_fee?: { amount: number };
  shipping_options?: { code: string }[];
  shipping_option?: { amount: number };
  /** The rows of the price, one of which has the key "total_amount". */
  price_descriptors?: PriceDescriptor[];
}
