import { type ProductModel } from '../../products/product_model';

/** Goods released from the supplier's storage are ordered apart from everything else. */
export function isStorageMixed(products: readonly ProductModel[]): boolean {
  return products.some(({ stored_item_action }) => (stored_item_action || undefined) !== (products[0]!.stored_item_action || undefined));
}

export function isFromStorageOnly(products: readonly ProductModel[]): boolean {
  return products.every(({ fromStorage }) => fromStorage);
}
