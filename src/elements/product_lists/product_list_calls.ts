import { type ApiCalls } from '../../common/api/api_calls';
import { entityPath, type MaybeId } from '../../platform/client/api_path';

export interface ProductListStatus {
  list_name: string;
  in_list?: boolean;
}

/** Favourites and other lists that a user or a store keeps. */
export function productLists(api: ApiCalls) {
  const lists = (type: string, id: MaybeId) => `${entityPath({ type, id })}/product_list`;
  return {
    getProductItemLists: (entityType: string, entityId: MaybeId, product_id: MaybeId) =>
      api.getJSON<ProductListStatus[]>(`${lists(entityType, entityId)}/product_status_in_lists.json`, { product_id }),
    updateProductListItem: (entityType: string, entityId: MaybeId, product: { id?: MaybeId }, add: boolean, list_name: string) =>
      api.tell('POST', `${lists(entityType, entityId)}/${add ? 'add_product' : 'remove_product'}`, { list_name, product_id: product.id }),
    deleteProductList: (entityType: string, entityId: MaybeId, list_name: string) =>
      api.deleteJSON<ProductListStatus[]>(`${lists(entityType, entityId)}/remove_product_list.json`, false, { list_name }),
    getOwnerProductLists: (entityType: string, entityId: MaybeId) => api.getJSON<ProductListStatus[]>(`${lists(entityType, entityId)}/available_lists.json`),
  };
}
