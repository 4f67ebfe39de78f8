import { type OrderItem } from '../../platform/client/calls/item_order_calls';

/** A gift card for somebody else is another purchase, whatever became of the first. The browser keeps no names for that. */
export function wishMark(items: readonly OrderItem[]): number {
  const wishes = JSON.stringify(items.map(({ item_price, item_metadata }) => [item_price, item_metadata]));
  return [...wishes].reduce((mark, letter) => (mark * 31 + letter.codePointAt(0)!) % 0x7fffffff, 0);
}

/** Most servers file a customer's orders of an item under it. Only events say for sure. */
export const usualReference = ({ item_type, item_id }: OrderItem) => `${item_type}_${item_id}`;
