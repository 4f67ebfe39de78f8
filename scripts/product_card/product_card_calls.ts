import { type ProductRecord } from '../../web_platform/records/product_records';
import { type ApiCalls } from '../common/api/api_calls';

/** As the store sells it; nothing when it doesn't. */
export const getProductOfStore = async (api: ApiCalls, merchant_id: string, id: string) => {
  const { products } = await api.getJSON<{ products?: ProductRecord[] }>('products/search.json', {
    ids: [id],
    all_merchant_products: true,
    new_style: true,
    merchant_id,
  });
  return products?.[0];
};

/** Whoever sells it. */
export const getOfferedProduct = async (api: ApiCalls, id: string) => {
  const products = await api.getJSON<{ product: ProductRecord }[]>('products/list.json', { ids: [id], limit: 1 });
  return products[0]?.product;
};
