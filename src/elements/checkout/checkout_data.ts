/** What a checkout knows: the shopper's choices, and with them everything that its steps are shown. */
import { type AddressModel } from '../../common/customer/address_model';
import { type CustomerModel } from '../../common/customer/customer_model';
import { type OrderChoices, type TipLevel } from '../../common/ordering/order_choices';
import { type ProductModel } from '../../common/products/product_model';
import { type OfferType } from '../../platform/client/records';
import { type MerchantModel } from '../../platform/records/merchant_model';
import { type PaymentMethod } from '../../platform/records/payment_method';
import { type Id } from '../../platform/records/product_records';
import { type ClubAddon, type ClubFulfiller } from '../../platform/records/wine_club_model';

/**
 * The choices of all kinds of checkouts. The record is never changed in place: `CheckoutService.onCheckoutDataChange`
 * replaces it, so that only those who show the changed field draw again.
 */
export interface CheckoutData extends OrderChoices {
  readonly billingAddress?: AddressModel;
  /** Until the store has taken the `coupon`, see `keep_good_coupon.ts`. */
  readonly couponBefore?: string | undefined;
  /** Each way of getting the order has a tip of its own. */
  readonly tips?: Readonly<Partial<Record<OfferType, TipLevel>>>;
  /** The address for which the store has offered the time. */
  readonly timeIsFor?: Id;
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
  /** Store credit covers all of it. */
  readonly isNothingDue: boolean;
}
