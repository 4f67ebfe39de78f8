import { type ShippingOption } from '../../../common/ordering/choose/order_choices';
import { formatPrice } from '../../../common/products/format_price';

/** "Two days - $29.95" */
export function shippingText({ pretty_name, amount }: ShippingOption): string {
  return `${pretty_name} - ${formatPrice(amount)}`;
}
