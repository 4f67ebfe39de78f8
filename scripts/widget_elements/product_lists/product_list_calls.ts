import { type ApiCalls } from '../core/api/api_calls';
import { entityPath, type Id } from '../core/api/api_path';

export interface ProductListStatus {
  list_name: string;
  in_list?: boolean;
}

/** Favourites and other lists that a user or a store keeps. */
export function productLists(api: ApiCalls) {
  const lists = (type: string, id: Id) => `${entityPath({ type, id })}/product_list`;
  return {
    getProductItemLists: (entityType: string, entityId: Id, product_id: Id) =>
      api.getJSON<ProductListStatus[]>(`${lists(entityType, entityId)}/product_status_in_lists.json`, { product_id }),
    updateProductListItem: (entityType: string, entityId: Id, product: { id?: Id }, add: boolean, list_name: string) =>
      api.postJSON(`${lists(entityType, entityId)}/${add ? 'add_product' : 'remove_product'}`, { list_name, product_id: product.id }),
    deleteProductList: (entityType: string, entityId: Id, list_name: string) =>
      api.deleteJSON<ProductListStatus[]>(`${lists(entityType, entityId)}/remove_product_list.json`, false, { list_name }),
    getOwnerProductLists: (entityType: string, entityId: Id) => api.getJSON<ProductListStatus[]>(`${lists(entityType, entityId)}/available_lists.json`),
  };
}
