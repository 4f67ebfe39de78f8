import { type ProductRecord, type StockComponent } from '../../../platform/records/product_records';
import { ProductModel } from '../../../common/products/product_model';

export interface PackItem {
  /** The product with the one option that is in the pack. */
  product: ProductModel;
  quantity: number;
}

export function packItemsOf(components: readonly StockComponent[], found: readonly { product: ProductRecord }[]): PackItem[] {
  const quantities = new Map(components.map(({ option, quantity }) => [String(option?.option_id), Number(quantity ?? 0)]));
  return found.flatMap(({ product }) => {
    const merchant = product.merchants?.[0];
    return (merchant?.product_options ?? []).flatMap(option => {
      const quantity = quantities.get(String(option.option_id));
      if (quantity === undefined) return [];
      return { quantity, product: new ProductModel({ ...product, option, merchants: [{ ...merchant, product_options: [option] }] }) };
    });
  });
}
