import { type ProductRecord } from '../../../platform/records/product_records';

/** A row has its button at hand: it begins with an option that can be bought, which every holder of the record then sees. */
export function chooseAvailableOption(product: ProductRecord): void {
  const options = product.merchants?.[0]?.product_options ?? [];
  product.option ??= options.find(({ quantity }) => Number(quantity ?? 1) > 0) ?? options[0];
}
