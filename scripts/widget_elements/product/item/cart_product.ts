import { type CartProduct } from '../../../../web_platform/cart/cart_records';
import { type ProductModel } from '../../../common/products/product_model';

/** The cart knows the same records under types of its own. */
export function asCartProduct(product: ProductModel): CartProduct {
  return product as CartProduct;
}
