import { cents, dollars, sumOf } from '../../../platform/cart/money';
import { type ProductModel } from '../../products/product_model';

/** What the whole line comes to, extras included. A placed order knows the price of one alone. */
export function lineTotal({
  estimated_total_price,
  price,
  onlySelectedModifiersTotal,
  quantity,
}: Pick<ProductModel, 'estimated_total_price' | 'price' | 'onlySelectedModifiersTotal' | 'quantity'>): number {
  return Number(estimated_total_price) || sumOf([price, onlySelectedModifiersTotal]) * Number(quantity);
}

/** Of the server's prices only that of the whole line is sure to have the extras in it. */
export function unitPrice(product: ProductModel): number {
  const { onlySelectedModifiersTotal, quantity, estimated_price, price } = product;
  return onlySelectedModifiersTotal > 0 ? dollars(cents(lineTotal(product) / Number(quantity))) : Number(estimated_price ?? price);
}
