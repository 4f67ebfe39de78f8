import { format } from 'date-fns';
import { type PaymentMethod } from '../../platform/records/payment_method';

/** When an order is wanted, by the store's clock; now, unless the shopper has chosen another time. */
export function orderTime(chosen: { readonly start: Date } | 'Now' | undefined): string {
  return format(typeof chosen === 'object' ? chosen.start : new Date(), 'MMM d, yyyy h:mm a');
}

/** A wallet shows no digits. */
export function cardText({ cardType, last4 }: PaymentMethod): string | undefined {
  return last4 ? `${cardType} ${last4}` : undefined;
}
