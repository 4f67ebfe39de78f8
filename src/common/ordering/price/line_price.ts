import { cents, dollars, sumOf } from '../../../platform/cart/money';
import { type ProductModel } from '../../products/product_model';

/** What the whole line comes to, extras included. A placed order knows the price of one alone, and what the store no longer sells has none. */
export function lineTotal({
  estimated_total_price,
  price,
  onlySelectedModifiersTotal,
  quantity,
}: Pick<ProductModel, 'estimated_total_price' | 'price' | 'onlySelectedModifiersTotal' | 'quantity'>): number | undefined {
  if (estimated_total_price == null && price == null) return undefined;
  return Number(estimated_total_price) || sumOf([price, onlySelectedModifiersTotal]) * Number(quantity);
}

/** Of the server's prices only that of the whole line is sure to have the extras in it. */
export function unitPrice(product: ProductModel): number {
  const { onlySelectedModifiersTotal, quantity, estimated_price, price } = product;
  return onlySelectedModifiersTotal > 0 ? dollars(cents(Number(lineTotal(product)) / Number(quantity))) : Number(estimated_price ?? price);
}
