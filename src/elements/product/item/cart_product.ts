import { type CartProduct } from '../../../platform/cart/cart_records';
import { ProductModel } from '../../../common/products/product_model';
import { type Unit } from '../../../platform/records/product_records';

/** The cart knows the same records under types of its own. */
export function asCartProduct(product: ProductModel): CartProduct {
  return product as CartProduct;
}

/** For a line of its own unit. The product itself keeps none: other buttons add it by the bottle. */
export function inUnit(product: ProductModel, unit: Unit | undefined): CartProduct {
  return asCartProduct(Object.assign(new ProductModel(product), { stock_unit: unit }));
}
