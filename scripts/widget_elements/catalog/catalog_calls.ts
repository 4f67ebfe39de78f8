import { getPageGuid } from '../../../web_platform/client/guid';
import { actingFor } from '../../common/api/acting_for';
import { type ApiCalls } from '../../common/api/api_calls';
import { type Parameters } from '../../common/api/query_string';
import { type SearchFilter } from './filters/search_filter';
import { type SearchPreviewAnswer } from './search_box/search_preview';

export const getSearchFilters = (api: ApiCalls, parameters: Parameters = {}) => api.getJSON<SearchFilter[]>('products/search_filters.json', parameters);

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

/** The end of the word that somebody types. */
export const getAutocomplete = (api: ApiCalls, term: string, merchantId?: string) =>
  // Spelled with a capital I on this path alone.
  api.getJSON<{ input: string; suggestion: string }>('products/search_autocomplete.json', { term, ...(merchantId && { merchant_Id: merchantId }) });

/** Counts what shoppers see and click of a merchant's own pages. */
export const sendEventStat = (api: ApiCalls, widget_name: string, event_name: string, event_params: unknown) =>
  api.postJSON('widget_stat.json', { _type: 'WidgetEventStat', widget_name, event_name, event_params, guid: getPageGuid() });
