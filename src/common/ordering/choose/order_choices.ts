/** What a shopper decides about an order, and what the server answers to it. */
import { type AddressModel } from '../../customer/address_model';
import { type ScheduleWindow } from '../../texts/schedule_texts';
import { type OfferType, type PriceDescriptor } from '../../../platform/client/records';
import { type PaymentMethod } from '../../../platform/records/payment_method';
import { type Id } from '../../../platform/records/product_records';
import { type ClubAddon, type ClubFulfiller } from '../../../platform/records/wine_club_model';

/**
 * What can be decided about an order, whatever is sold, under the names that the server uses. `Chosen` has what the shopper has
 * said himself; what holds while he says nothing is added by whoever sells it.
 */
export interface OrderChoices {
  readonly offer_type?: OfferType;
  readonly phone_number?: string;
  /** Null once no store delivers to the chosen one. */
  readonly address?: AddressModel | null;
  readonly credit_card?: PaymentMethod | FreeOfCharge;
  readonly coupon?: string | null;
  /** Until the store has taken the `coupon`, see `Chosen.bringCoupon()`. */
  readonly couponBefore?: string | undefined;
  readonly store_credit?: boolean;
  /** That of the way which the order goes. */
  readonly tip?: TipLevel;
  readonly tips?: Readonly<Partial<Record<OfferType, TipLevel>>>;
  readonly gift_data?: GiftData;
  readonly transaction_options?: readonly TransactionOption[];
  /** A service that the shopper has declined is null. */
  readonly curbside_pickup?: TransactionOption | null;
  /** The time that the shopper has picked is null once another address has made it impossible. */
  readonly delivery_times?: ScheduleWindow | null;
  readonly pickup_dates?: ScheduleWindow | null;
  /** Where the store has offered the times. A day of the shopper's own goes for any place. */
  readonly timesAreFor?: Readonly<Partial<Record<OfferType, string>>>;
  /** Null once the chosen one isn't offered any more. */
  readonly shipping_option?: ShippingOption | null;

  readonly order_note?: string;
  /** The note is to stay with the address. */
  readonly attach_note?: boolean;
  /** The address that the note was taken from. */
  readonly noteOfAddress?: Id;
  /** Attached to an address, which has them only once something is ordered. */
  readonly attachedNotes?: Readonly<Record<string, string>>;

  /** Who gets the eGift cards of a cart. */
  readonly gift_card_data?: { readonly to?: string | null; readonly email?: string | null; readonly notes?: string | null };
  /** What a single eGift card is worth, where the shopper decides. */
  readonly gift_price?: string;
  /** How many tickets of an event. */
  readonly eventTickets?: number;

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
