import { products } from '../../platform/client/calls/product_calls';
import { type ApiCalls } from '../../common/api/api_calls';
import { ifFound } from '../../common/api/refusal';

/** The product as the store sells it; nothing when it doesn't. */
export const getProductOfStore = async (api: ApiCalls, merchant_id: string, id: string) => {
  const answer = await ifFound(products(api).search({ ids: [id], all_merchant_products: true, new_style: true, merchant_id }));
  return answer?.products?.[0];
};

/** Whoever sells it. */
export const getOfferedProduct = async (api: ApiCalls, id: string) => {
  const found = await ifFound(products(api).list({ ids: [id], limit: 1 }));
  return found?.[0]?.product;
};
