import { cents, dollars } from '../../../platform/cart/money';
import { type ProductOption } from '../../../platform/records/product_records';

export interface Discount {
  saved: number;
  percentage: number;
}

/** An original price below today's price is no discount. */
export function discountOf({ price, original_price }: ProductOption): Discount | undefined {
  const [now, before] = [cents(price), cents(original_price)];
  if (!now || !before || before < now) return undefined;
  return { saved: dollars(before - now), percentage: Math.round((100 * (before - now)) / before) };
}
