import { type MerchantRecord } from '../../../web_platform/records/merchant_model';
import { type ApiCalls } from '../api/api_calls';
import { apiPath, type MaybeId } from '../../../web_platform/client/api_path';
import { type Parameters } from '../api/query_string';

export function merchants(api: ApiCalls) {
  const get = (merchantId: MaybeId, parameters: Parameters = {}) =>
    api.getJSON<{ merchant: MerchantRecord }>(apiPath`merchants/${merchantId}.json`, { without_root_container: true, ...parameters });
  return {
    getMerchant: (merchantId: MaybeId) => get(merchantId),
    getSlimMerchant: (merchantId: MaybeId, only_fields: string[]) => get(merchantId, { only_fields }),
  };
}

export const getConsumerPage = (api: ApiCalls, merchantId: MaybeId, pageId: MaybeId) =>
  api.getJSON<{ page_slug: string; html_container?: { html_content?: string } }>(apiPath`merchants/${merchantId}/pages/${pageId}.json`);
