/**
 * The products of a shop that is opened by a link to a search. Its widget asks for them while the shop's own page is on its
 * way, and the page finds the answer where the merchant's page keeps such things.
 */
import { type Id } from '../../../web_platform/records/product_records';
import { fetchAPI } from '../../../web_platform/runtime/resource_storage';
import { translate } from '../../../web_platform/runtime/url_translation';
import { readQuery } from '../../../web_platform/runtime/widget_address';
import { type Parameters } from '../api/query_string';
import { SPARE } from '../lists/merged_pages';
import { routeReader } from '../widget/route_address';

export const SEARCH = 'products/search.json';
export const SEARCH_SCREEN = '/widget/:merchant_id/search?query_params&query&nav_path&style';

/** Whole rows: beside filters three cards stand in each, elsewhere four. */
export const pageSize = (isBesideFilters: boolean) => (isBesideFilters ? 18 : 20);

export const searchRequest = (merchant_id: Id, query: Parameters, skip: number, limit: number): Parameters => ({
  ...query,
  skip,
  limit,
  merchant_id,
  new_style: true,
});

/** For the widget. Other addresses than those of a search ask for nothing. */
export function askForFirstSearch(merchantId: Id, address: string, isBesideFilters: boolean): void {
  const screen = routeReader(SEARCH_SCREEN)(translate(merchantId, address) ?? '');
  if (!screen) return;
  const query = readQuery(screen['query_params']);
  // The page knows the store's id as text.
  void fetchAPI(SEARCH, searchRequest(String(merchantId), query, Number(query['skip']) || 0, pageSize(isBesideFilters) + SPARE));
}
