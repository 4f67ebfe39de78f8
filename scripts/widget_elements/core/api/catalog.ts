/*
 * Builds the server calls for products, merchants, forms, events, product lists and reviews. Each
 * function takes the ApiCalls to send through and returns an object of calls, which put together a
 * path and parameters and hand back the answer without keeping anything. Ids enter the paths
 * through apiPath or entityPath, which encode them, so a slash in an id cannot add a segment.
 */
import { type EntityReference } from '../../../../web_platform/configuration/global_config';
import { type EventRecord } from '../../../../web_platform/records/event_model';
import { type MerchantRecord } from '../../../../web_platform/records/merchant_model';
import { type ProductRecord } from '../../../../web_platform/records/product_records';
import { type ApiCalls, type ServerRecord } from './api_calls';
import { apiPath, entityPath, type Id } from './api_path';
import { type Parameters } from './query_string';

export interface SearchFilter {
  display: string;
  values: unknown[];
  [field: string]: unknown;
}

export function products(api: ApiCalls) {
  return {
    // merchant_ids comes after the spread, so an entry of that name in parameters cannot replace
    // it.
    merchantsSearch: (merchant_ids: Id[], parameters: Parameters = {}) =>
      api.getJSON<{ products: { product: ProductRecord }[] }>('products/search.json', { ...parameters, merchant_ids }),
    getSearchFilters: (parameters: Parameters = {}) => api.getJSON<SearchFilter[]>('products/search_filters.json', parameters),
    getProductContainer: (id: Id, merchantId: Id, parameters: Parameters = {}) =>
      api.getJSON<ServerRecord>(apiPath`merchants/${merchantId}/product_categories/${id}`, parameters),
  };
}

export function merchants(api: ApiCalls) {
  // Here the spread comes last, so parameters could override the default flag. Both calls below go
  // through this one and differ only in whether they name the fields they want.
  const get = (merchantId: Id, parameters: Parameters = {}) =>
    api.getJSON<{ merchant: MerchantRecord }>(apiPath`merchants/${merchantId}.json`, { without_root_container: true, ...parameters });
  return {
    getMerchant: (merchantId: Id) => get(merchantId),
    getSlimMerchant: (merchantId: Id, only_fields: string[]) => get(merchantId, { only_fields }),
  };
}

/** Forms that a merchant made, such as "Ask our sommelier". */
export function forms(api: ApiCalls) {
  return {
    getForm: (formId: Id) => api.getJSON<ServerRecord>(apiPath`forms/${formId}/template.json`),
    submitForm: (formId: Id, data: unknown) => api.postJSON<{ id: Id }>(apiPath`forms/${formId}/submission.json`, { data }),
  };
}

export function events(api: ApiCalls) {
  return {
    // skip and limit win over entries of the same name in parameters, even when they are left
    // undefined.
    getEvents: (entity: EntityReference, skip?: number, limit?: number, parameters: Parameters = {}) =>
      api.getJSON<{ events: EventRecord[] }>(`${entityPath(entity)}/events.json`, { ...parameters, skip, limit }),
    // The two parts are joined as finished texts. Put into apiPath as a value, "merchants/7" would
    // have its slash encoded and become "merchants%2F7".
    getEvent: (entity: EntityReference, eventId: Id) => api.getJSON<{ event: EventRecord }>(entityPath(entity) + apiPath`/events/${eventId}.json`),
  };
}

export interface ProductListStatus {
  list_name: string;
  in_list?: boolean;
}

/** Favourites and other lists that a user or a store keeps. */
export function productLists(api: ApiCalls) {
  // Type "user" with id 5 gives "users/5/product_list"; the plural s is added by entityPath, so
  // pass the type in the singular.
  const lists = (type: string, id: Id) => `${entityPath({ type, id })}/product_list`;
  return {
    getProductItemLists: (entityType: string, entityId: Id, product_id: Id) =>
      api.getJSON<ProductListStatus[]>(`${lists(entityType, entityId)}/product_status_in_lists.json`, { product_id }),
    // The direction is part of the path, not of the body: add_product or remove_product, with the
    // same list name and product id for both.
    updateProductListItem: (entityType: string, entityId: Id, product: { id?: Id }, add: boolean, list_name: string) =>
      api.postJSON(`${lists(entityType, entityId)}/${add ? 'add_product' : 'remove_product'}`, { list_name, product_id: product.id }),
    deleteProductList: (entityType: string, entityId: Id, list_name: string) =>
      api.deleteJSON<ProductListStatus[]>(`${lists(entityType, entityId)}/remove_product_list.json`, false, { list_name }),
    getOwnerProductLists: (entityType: string, entityId: Id) => api.getJSON<ProductListStatus[]>(`${lists(entityType, entityId)}/available_lists.json`),
  };
}

export interface ReviewedProduct {
  id?: Id;
  merchants?: { merchant_id?: Id }[];
  currentOptionId?: Id;
}

export interface CustomerReviews {
  reviews: { reviewer_name?: string; rating?: number; created_at?: string; review?: string; is_empty_review?: boolean }[];
  /** Spelled so by the server. */
  avarage_rating?: number;
  number_of_ratings?: number;
}

export interface ExternalReviews {
  reviews: { pretty_name?: string; rating?: number | string; acronym?: string; review?: string }[];
  number_of_ratings?: number;
}

export function reviews(api: ApiCalls) {
  // The first merchant counts as the seller, even if the product has several. Pass products that
  // have a merchant and an id: apiPath would write a missing one as the word "undefined".
  const sellerOf = ({ merchants }: ReviewedProduct) => merchants?.[0]?.merchant_id;
  const reviewsOf = (product: ReviewedProduct) => apiPath`merchants/${sellerOf(product)}/product/${product.id}`;
  return {
    customerReviews: (product: ReviewedProduct) => api.getJSON<CustomerReviews>(`${reviewsOf(product)}/customer_reviews.json`),
    externalReviews: (product: ReviewedProduct) =>
      api.getJSON<ExternalReviews>(`${reviewsOf(product)}/external_reviews.json`, { option_id: product.currentOptionId }),
    // Seller and product are named in the path and once more in the body, both taken from the same
    // product. The text may be undefined, while a rating is required.
    customerReview: (product: ReviewedProduct, review: string | undefined, rating: number) =>
      api.postJSON(`${reviewsOf(product)}/customer_review.json`, { merchant_id: sellerOf(product), product_id: product.id, review, rating }),
  };
}
