import { format } from 'date-fns';
import { storeWindow } from '../../common/ordering/store_window';
import { type ScheduleWindow } from '../../common/texts/schedule_texts';
import { type PaymentMethod } from '../../platform/records/payment_method';

/** When an order is wanted, by the store's clock; now, unless the shopper has chosen another time. */
export function orderTime(chosen: ScheduleWindow | undefined): string {
  const window = storeWindow(chosen);
  return format(typeof window === 'object' ? window.start : new Date(), 'MMM d, yyyy h:mm a');
}

/** A wallet shows no digits. */
export function cardText({ cardType, last4 }: PaymentMethod): string | undefined {
  return last4 ? `${cardType} ${last4}` : undefined;
}
