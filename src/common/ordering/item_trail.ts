import { type OrderItem } from '../../platform/client/calls/item_order_calls';
import { markOf } from './order_note';

/** A gift card for somebody else is another purchase, whatever became of the first. The browser keeps no names for that. */
export function wishMark(items: readonly OrderItem[]): number {
  return markOf(JSON.stringify(items.map(({ item_price, item_metadata }) => [item_price, item_metadata])));
}

/** Most servers file a customer's orders of an item under it. Only events say for sure. */
export const usualReference = ({ item_type, item_id }: OrderItem) => `${item_type}_${item_id}`;
