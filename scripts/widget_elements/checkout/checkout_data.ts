/** What a checkout knows: the shopper's choices, and with them everything that its steps are shown. */
import { type CustomerModel } from '../../common/customer/customer_model';
import { type AddressModel } from '../../common/customer/address_model';
import { type ClubAddon, type ClubFulfiller } from '../clubs/wine_club_model';
import { type ProductModel } from '../../common/products/product_model';
import { type ScheduleWindow } from '../../common/texts/schedule_texts';
import { type MerchantModel } from '../../../web_platform/records/merchant_model';
import { type OfferType } from '../../../web_platform/client/records';
import { type PaymentMethod } from '../../../web_platform/records/payment_method';

/**
 * The shopper's choices, under the names that the server's orders use. The record is never changed in place:
 * `CheckoutService.onCheckoutDataChange` replaces it, so that only those who show the changed field draw again.
 */
export interface CheckoutData {
  readonly offer_type?: OfferType;
  readonly phone_number?: string;
  readonly address?: AddressModel;
  readonly billingAddress?: AddressModel;
  readonly credit_card?: PaymentMethod | FreeOfCharge;
  readonly coupon?: string | null;
  readonly store_credit?: boolean;
  readonly tip?: TipLevel;
  readonly order_note?: string;
  readonly gift_data?: GiftData;
  readonly transaction_options?: readonly TransactionOption[];
  /** Null once the shopper has declined it. */
  readonly curbside_pickup?: TransactionOption | null;
  readonly delivery_times?: ScheduleWindow;
  readonly pickup_dates?: ScheduleWindow;
  readonly shipping_option?: ShippingOption;
  /** How many tickets of an event. */
  readonly eventTickets?: number;
  /** What a gift card is worth, where the shopper decides. */
  readonly gift_price?: string;
  /** The chosen place, where an order can come from several. */
  readonly fulfiller?: ClubFulfiller;
  /** What comes with a club's bottles. */
  readonly addons?: readonly ClubAddon[];
  /** How often a club sends its bottles; 0 until the shopper cancels. */
  readonly limited_cycles?: number;
  /** When a distributor brings the order. */
  readonly delivery_date?: Date;
  /** The distributor keeps the order until the store calls for it. */
  readonly put_in_storage?: boolean;
}

/** Stands for the payment method of an order that costs nothing. */
export interface FreeOfCharge {
  readonly token: 'free_token';
}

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

/** What is being bought: the lines of a cart, or one thing such as an event's ticket. */
export type CheckoutItems = readonly ProductModel[] | { readonly id?: string | number; readonly noPaymentRequired?: boolean };

/** What every step is given, anew after each change. */
export interface CheckoutStatus {
  readonly order: CheckoutItems | undefined;
  readonly customer: CustomerModel;
  readonly merchant: MerchantModel | undefined;
  readonly checkoutData: CheckoutData;
  /** The customer's stored methods, the default one first, then the wallets that the site allows. */
  readonly paymentMethods: readonly PaymentMethod[];
}

/** A row of an order's bill, ready to be shown. */
export interface PriceRow {
  readonly title: string;
  readonly value: string;
  /** The server's name of the amount. */
  readonly key?: string;
}

/** The server's answer to what the order comes to. */
export interface TotalsAnswer {
  readonly price_descriptors?: readonly PriceRow[];
  readonly payment_details?: { readonly price_descriptors?: readonly PriceRow[] };
  readonly delivery_fee?: { readonly amount?: number; readonly reason?: string | null };
  readonly shipping_options?: readonly ShippingOption[];
  readonly shipping_option?: ShippingOption;
}
