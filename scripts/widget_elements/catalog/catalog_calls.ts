import { getPageGuid } from '../../../web_platform/client/guid';
import { actingFor } from '../../common/api/acting_for';
import { type ProductRecord } from '../../../web_platform/records/product_records';
import { type ApiCalls } from '../../common/api/api_calls';
import { apiPath, type MaybeId } from '../../common/api/api_path';
import { type Parameters } from '../../common/api/query_string';
import { type ContainerRecord } from './containers/container_records';
import { type SearchFilter } from './filters/search_filter';
import { type SearchPreviewAnswer } from './search_box/search_preview';

export function products(api: ApiCalls) {
  return {
    merchantsSearch: (merchant_ids: MaybeId[], parameters: Parameters = {}) =>
      api.getJSON<{ products: { product: ProductRecord }[] }>('products/search.json', { ...parameters, merchant_ids }),
    getSearchFilters: (parameters: Parameters = {}) => api.getJSON<SearchFilter[]>('products/search_filters.json', parameters),
    getProductContainer: (id: MaybeId, merchantId: MaybeId, parameters: Parameters = {}) =>
      api.getJSON<ContainerRecord>(apiPath`merchants/${merchantId}/product_categories/${id}`, parameters),
  };
}

/** `merchantIds` is one text with commas, as page attributes hold it. */
export const getSearchPreview = (api: ApiCalls, merchantIds: string, text: string, actingAsEntity?: string) => {
  const ids = merchantIds.split(',');
  return api.getJSON<SearchPreviewAnswer>('products/search_preview.json', {
    text,
    ...(ids.length > 1 ? { merchant_ids: ids } : { merchant_id: merchantIds }),
    ...actingFor(api, actingAsEntity),
    ov_request_flag_fast_search_preview: true,
  });
};

export const getConsumerPage = (api: ApiCalls, merchantId: MaybeId, pageId: MaybeId) =>
  api.getJSON<{ page_slug: string; html_container?: { html_content?: string } }>(apiPath`merchants/${merchantId}/pages/${pageId}.json`);

/** Counts what shoppers see and click of a merchant's own pages. */
export const sendEventStat = (api: ApiCalls, widget_name: string, event_name: string, event_params: unknown) =>
  api.postJSON('widget_stat.json', { _type: 'WidgetEventStat', widget_name, event_name, event_params, guid: getPageGuid() });
