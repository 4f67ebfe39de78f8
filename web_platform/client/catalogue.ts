/*
 * Builds two tables of calls over the request functions that the caller passes in: one for
 * browsing and configuration, one to be merged into the merchants family. Entries turn their
 * arguments into a path and a set of fields, then hand both to getJSON, postJSON or
 * SkippableMethod, which takes the path first and returns the function that takes the fields.
 * Arguments are checked before a request starts, and a bad one throws at once instead of giving a
 * rejected promise, so a catch on the promise won't see it. Nothing is kept between calls.
 */
import { removeInternalSwitches } from './host_switches';
import { apiPath } from './api_path';
import { type CachedApiResult, dataOf, given, type JSONRequests } from './json_requests';
import type { Coordinates, Identifier, Maybe, Merchant, Product, SearchParams, SearchPreviewInitParams, SearchPreviewParams, UrlData } from './records';
import { OrvaliaSDKError } from './request_core';
import { addressWithoutSecrets } from './secrets';

/** One offer type or several. */
type OfferTypes = Maybe<string | string[]>;

export interface ProductsAnswer {
  /**
   * Items come bare or wrapped under product, so a reader has to tell the two apart before using
   * one.
   */
  products: (Product | { product: Product })[];
  additional_properties?: unknown;
  promo_banners?: unknown;
  brand?: unknown;
}

export interface SearchPreview {
  products: Product[];
  keywords: { name: string; params: Record<string, unknown> }[];
}

/** What a shopper browses: products, recipes, what the server keeps for a page, and the configurations of sites and apps. */
export function catalogueCalls({ getJSON, postJSON, SkippableMethod }: JSONRequests) {
  return {
    products: {
      // The items here are typed as wrapped, while the searches may also give bare ones.
      list: (params?: SearchParams) => SkippableMethod<{ product: Product }[]>('products/list.json')(params),
      search(lat: Maybe<string | number>, lng: Maybe<string | number>, params?: SearchParams) {
        if (!lat || !lng) throw new Error('lat and lng must be specified.');
        // The fixed fields follow the spread, so they win over the caller's: with params { lat: 1
        // } and lat 32, the server gets 32.
        return SkippableMethod<ProductsAnswer>('products/search.json')({ ...params, new_style: true, lat, lng });
      },
      searchPreview(initParams: SearchPreviewInitParams, params: SearchPreviewParams) {
        // The place is checked before the offer type, so when both are wrong the error is about
        // the place.
        const place = previewPlace(initParams);
        // Only the key has to be there; its value isn't looked at, so an undefined offer_type gets
        // past this check.
        if (!params || !('offer_type' in params)) throw new Error("Offer type wasn't provided.");
        // The place is spread last and wins over fields of the same name in params. The second
        // argument gives back the response as it is, where searchAutocomplete makes a sentence of
        // it.
        return dataOf(getJSON<SearchPreview>('products/search_preview.json', { ...params, ...place }), response => response);
      },
      searchAutocomplete: (term: string, merchant_id?: Maybe<Identifier>) =>
        dataOf(
          // Spelled with a capital I on this path alone.
          getJSON<{ input: string; suggestion: string }>('products/search_autocomplete.json', { term, ...given({ merchant_Id: merchant_id }) }),
          response => `Received a bad response from autocomplete: ${JSON.stringify(response)}`,
        ),
      getAdditionalProperties: (merchant_id: Identifier, params?: SearchParams) =>
        getJSON<{ additional_properties: unknown }>('products/additional_properties.json', { ...params, merchant_id }),
      getAdditionalPropertiesStats: (merchant_id: Identifier, params?: SearchParams) =>
        getJSON<{ additional_properties: unknown }>('products/additional_properties_stats.json', { ...params, merchant_id }),
      // The server takes the store as merchant here and in by_barcode, not as merchant_id like the
      // neighbouring calls.
      related: (product_id: Identifier, merchant_id: Identifier, offer_type?: OfferTypes) =>
        SkippableMethod<ProductsAnswer>(apiPath`products/${product_id}/related.json`)({ new_style: true, offer_type, merchant: merchant_id }),
      getProductContainer: (product_id: Identifier, merchant_id: Identifier, params?: object) =>
        getJSON(apiPath`merchants/${merchant_id}/product_categories/${product_id}`, params),
      nameSuggestion: (query: string) => getJSON('products/name_suggestion.json', { text: query }),
      // The answer may name a single product or in_stock_product beside the list, and either can
      // be absent.
      by_barcode: (barcode: string, merchant_id: Identifier, offer_type?: OfferTypes) =>
        SkippableMethod<ProductsAnswer & { product?: Product; in_stock_product?: Product }>('products/by_barcode.json')({
          new_style: true,
          barcode,
          offer_type,
          merchant: merchant_id,
        }),
    },

    getRecipes: (merchant_id: Identifier) => getJSON('products/recipes', { merchant_id, new_style: true }),
    postRecipeRating: (recipe_id: Identifier, rating: number) => postJSON(apiPath`products/recipes/${recipe_id}/rating.json`, { rating }),
    getBasicCategories: (views: unknown, merchant_id: Identifier) => getJSON(apiPath`merchants/${merchant_id}/basic_categories.json`, { views }),
    /** Where the server believes the shopper to be. */
    locationData: () => getJSON<{ latitude: number; longitude: number }>('users/location_data.json'),

    urlData: {
      // Internal switches are taken out first, then secrets from what remains. exists prepares the
      // address in the same two steps, so both calls ask about the same address.
      get: (url: string) => getJSON<UrlData>('widget_input.json', { url: addressWithoutSecrets(removeInternalSwitches(url)) }),
      /** Also counts a hit for the address. */
      exists: (url: string) => postJSON<boolean>('widget_input.json', { url: addressWithoutSecrets(removeInternalSwitches(url)) }),
    },
    storeFrontConfig: {
      getData: (web_id: Identifier): CachedApiResult<Record<string, unknown>> => getJSON(apiPath`web_data/${web_id}.json`),
    },
    appConfig: {
      getData: (bundle_id: string) => getJSON<Record<string, unknown>>(apiPath`app_data/${bundle_id}.json`),
      getIdentityBarcode: (bundle_id: string) =>
        getJSON<{ enabled?: boolean; app_barcode?: Record<string, { image: string; raw: { data: string } }> }>(
          apiPath`app_data/${bundle_id}/customer_identity_barcode.json`,
        ),
    },
  };
}

/** The catalogue's part of the `merchants` family. */
export function merchantCalls({ getJSON, postJSON, SkippableMethod }: JSONRequests) {
  // The kind becomes part of the file name: "web" with merchant 7 gives
  // merchants/7/web_categories.json, and "app" gives app_categories.json. A new kind therefore
  // needs a matching path on the server.
  const getContainer = (kind: string, merchant_id: Identifier, container_id?: Maybe<Identifier>, search_params?: Maybe<object>) =>
    getJSON(apiPath`merchants/${merchant_id}/${kind}_categories.json`, {
      with_open_category_id: true,
      ...given({ container_id, search_params }),
    });

  return {
    // The merchant comes wrapped under merchant, while getMultipleDetails gives bare ones in a
    // list.
    getDetails: (merchant_id: Identifier) => getJSON<{ merchant: Merchant }>(apiPath`merchants/${merchant_id}.json`, { without_root_container: true }),
    getMultipleDetails: (merchant_ids: Identifier[], offer_type?: OfferTypes, coordinates?: Maybe<Coordinates>): CachedApiResult<Merchant[]> =>
      getJSON('merchants/list.json', { ids: merchant_ids, offer_type, coordinates }),
    search(merchant_id: Maybe<Identifier>, params?: SearchParams) {
      if (!merchant_id) throw new Error('merchnat id must be specified.');
      // Uses the same path as the search by coordinates; the fields alone tell the server which
      // search is meant. merchant_id is set after the spread, so params can't point the search at
      // another store.
      return SkippableMethod<ProductsAnswer>('products/search.json')({ ...params, new_style: true, merchant_id });
    },
    // The path holds only the product; the store travels as a field, set last so that params can't
    // replace it.
    fetchProduct: (merchant_id: Identifier, product_id: Identifier, params?: object): CachedApiResult<Product> =>
      getJSON(apiPath`products/${product_id}/details.json`, { ...params, merchant_id }),
    // An empty list passes the check and is sent, since only a missing one is refused. Unlike the
    // other two searches, this one sets no new_style, so that field is sent only if params has it.
    merchantsSearch(merchant_ids: Maybe<Identifier[]>, params?: SearchParams) {
      if (!merchant_ids) throw new Error('merchnat ids must be specified.');
      return SkippableMethod<ProductsAnswer>('products/search.json')({ ...params, merchant_ids });
    },
    offeringProduct: (params?: SearchParams) => getJSON<Merchant[]>('merchants.json', params),
    supplyingProducts(query_params: Maybe<SupplyQuery>, merchant_fields?: Maybe<string[]>, limit?: Maybe<number>, skip?: Maybe<number>) {
      // A null query becomes an empty one here, so it meets the same refusal as an empty object.
      const query = supplyQuery(query_params ?? {});
      // The values are tested, not the keys: { entity_id: undefined } is refused, while {
      // products_params: {} } passes because an empty object is truthy.
      if (!Object.values(query).some(Boolean)) throw new OrvaliaSDKError('query_params cannot be empty');
      return getJSON<{ entity: Merchant; products: Product[] }[]>('supply_chain/merchants.json', {
        ...query,
        merchant_fields,
        limit: limit || 100,
        skip: skip || 0,
      });
    },
    discountInfo: (merchant_id: Identifier, product_id: Identifier) => getJSON(apiPath`merchants/${merchant_id}/product/${product_id}/discount_info.json`),
    offers: (address: unknown, product_id: Identifier, option_id: Identifier, merchant_id: Identifier) =>
      getJSON(apiPath`merchants/${merchant_id}/product/${product_id}/offers.json`, { address, option_id }),
    externalReviews: (merchant_id: Identifier, product_id: Identifier, option_id?: Identifier) =>
      getJSON(apiPath`merchants/${merchant_id}/product/${product_id}/external_reviews.json`, { option_id }),
    customerReviews: (merchant_id: Identifier, product_id: Identifier) =>
      getJSON(apiPath`merchants/${merchant_id}/product/${product_id}/customer_reviews.json`),
    // Both ids are sent twice, in the path and among the fields.
    customerReview: (merchant_id: Identifier, product_id: Identifier, review: string, rating: number) =>
      postJSON(apiPath`merchants/${merchant_id}/product/${product_id}/customer_review.json`, { merchant_id, product_id, review, rating }),
    // Has a path of its own and doesn't go through getContainer, so it sends neither
    // with_open_category_id nor search parameters.
    getHeaderContainer: (merchant_id: Identifier): CachedApiResult => getJSON(apiPath`merchants/${merchant_id}/web_header_categories.json`),
    __getContainer: getContainer,
    getWebContainer: (merchant_id: Identifier, container_id?: Maybe<Identifier>, search_params?: Maybe<object>): CachedApiResult =>
      getContainer('web', merchant_id, container_id, search_params),
    getAppContainer: (merchant_id: Identifier, container_id?: Maybe<Identifier>, search_params?: Maybe<object>) =>
      getContainer('app', merchant_id, container_id, search_params),
    preferredMerchants: (
      merchant_ids: Identifier[],
      address?: unknown,
      product_id?: Maybe<Identifier>,
      option_params?: unknown,
      current_merchant_id?: Maybe<Identifier>,
    ): CachedApiResult<{ merchants: { merchant: Merchant; offer_types: string[] }[] }> =>
      getJSON('merchants/preferred_merchants.json', { merchant_ids, address, product_id, option_params, current_merchant_id }),
  };
}

/** Products that a supplier holds, and the stores to look for them in. */
export interface SupplyQuery {
  /**
   * Each field may be left out, but supplyingProducts needs at least one with a truthy value.
   */
  entity_id?: Identifier;
  products_params?: SearchParams;
  entities_params?: Record<string, unknown>;
}

/**
 * Copies only the three known fields: { entity_id: 5, colour: "red" } becomes { entity_id: 5 }. An
 * unknown field is thus neither sent nor enough to make the query count as filled.
 */
function supplyQuery(params: SupplyQuery): SupplyQuery {
  const fields = ['entity_id', 'products_params', 'entities_params'] as const;
  return Object.fromEntries(fields.filter(field => field in params).map(field => [field, params[field]]));
}

function previewPlace(initParams: SearchPreviewInitParams): object {
  // A string is taken as a merchant id. A number isn't, and ends in the error below.
  if (typeof initParams === 'string') return { merchant_id: initParams };
  // typeof null is "object", so null needs its own test; without it the in operator below would
  // throw a TypeError.
  if (typeof initParams !== 'object' || !initParams) throw new Error('Invalid Params');
  if (!('lat' in initParams && 'lng' in initParams)) throw new Error('Either :merchant_id or [:lng, :lat] is required.');
  // The object goes back whole, so any further fields it has are sent too and win over those in
  // the preview's params.
  return initParams;
}
