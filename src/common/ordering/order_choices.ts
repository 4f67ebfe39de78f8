/** What a shopper decides about an order, and what the server answers to it. */
import { type AddressModel } from '../customer/address_model';
import { type ScheduleWindow } from '../texts/schedule_texts';
import { type OfferType, type PriceDescriptor } from '../../platform/client/records';
import { type PaymentMethod } from '../../platform/records/payment_method';

/** The shopper's choices, under the names that the server's orders use. */
export interface OrderChoices {
  readonly offer_type?: OfferType;
  readonly phone_number?: string;
  readonly address?: AddressModel;
  readonly credit_card?: PaymentMethod | FreeOfCharge;
  readonly coupon?: string | null;
  readonly store_credit?: boolean;
  readonly tip?: TipLevel;
  readonly order_note?: string;
  readonly gift_data?: GiftData;
  readonly transaction_options?: readonly TransactionOption[];
  /** A service that the shopper has declined is null. */
  readonly curbside_pickup?: TransactionOption | null;
  /** The time that the shopper has picked is null once another address has made it impossible. */
  readonly delivery_times?: ScheduleWindow | null;
  readonly pickup_dates?: ScheduleWindow;
  readonly shipping_option?: ShippingOption;
}

/** An order that costs nothing has this for its payment method. */
export interface FreeOfCharge {
  readonly token: 'free_token';
}
export const FREE_OF_CHARGE: FreeOfCharge = { token: 'free_token' };

export interface TipLevel {
  /** "Cash tip", "15%" or "Custom tip". */
  readonly key: string;
  readonly amount?: string | number | null;
}

export interface GiftData {
  readonly is_a_gift: boolean;
  readonly name: string;
  readonly phone_number: string;
  readonly email: string;
  readonly note: string;
}

/** Something that the store offers with an order, such as a signature at the door. */
export interface TransactionOption {
  readonly key: string;
  readonly required?: boolean;
  readonly display_name?: string;
  readonly subtitle?: string;
  readonly display_fee?: string;
}

export interface ShippingOption {
  readonly code: string;
  readonly pretty_name?: string;
  readonly amount?: number;
}

/** A row of an order's bill, ready to be shown. */
export type PriceRow = Readonly<PriceDescriptor>;

export interface DeliveryFee {
  readonly amount?: number;
  /** Why there is one, or how to do without. */
  readonly reason?: string | null;
  /** The store doesn't bring this order, whatever is paid for it. */
  readonly prevent_sale?: boolean;
  /** The fee is due without a question. */
  readonly force_delivery_fee?: boolean;
}

/** The server's answer to what the order comes to. */
export interface TotalsAnswer {
  readonly price_descriptors?: readonly PriceRow[];
  readonly payment_details?: { readonly price_descriptors?: readonly PriceRow[] };
  readonly delivery_fee?: DeliveryFee;
  readonly shipping_options?: readonly ShippingOption[];
  readonly shipping_option?: ShippingOption;
}
