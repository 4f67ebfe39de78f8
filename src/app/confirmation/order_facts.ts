import { format } from 'date-fns';
import { orderedWindow } from '../../common/ordering/choose/store_window';
import { scheduleTime } from '../../common/texts/schedule_texts';
import { type PaymentMethod } from '../../platform/records/payment_method';

/** When an order is wanted, by the store's clock; now, unless the shopper has chosen another time. */
export function orderTime(chosen: { readonly start: Date } | 'Now' | undefined): string {
  return format(typeof chosen === 'object' ? chosen.start : new Date(), 'MMM d, yyyy h:mm a');
}

/** When a placed order comes: at once where it has no window, which was when it was made. A distributor's tour has a day and its hours. */
export function timeOfOrder(order: Parameters<typeof orderedWindow>[0]): string {
  const window = orderedWindow(order) ?? orderedWindow({ ...order, delivery_window: 'Now' });
  return order.type === 'purchase_order' && window?.end ? `${format(window.start, 'EEEE, MMMM d')}, ${scheduleTime(window)}` : orderTime(window);
}

/** A wallet shows no digits. */
export function cardText({ cardType, last4 }: PaymentMethod): string | undefined {
  return last4 ? `${cardType} ${last4}` : undefined;
}
