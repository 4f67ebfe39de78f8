import { type MerchantRecord } from '../../../../web_platform/records/merchant_model';
import { type ApiCalls } from '../api/api_calls';
import { apiPath, type Id } from '../api/api_path';
import { type Parameters } from '../api/query_string';

export function merchants(api: ApiCalls) {
  const get = (merchantId: Id, parameters: Parameters = {}) =>
    api.getJSON<{ merchant: MerchantRecord }>(apiPath`merchants/${merchantId}.json`, { without_root_container: true, ...parameters });
  return {
    getMerchant: (merchantId: Id) => get(merchantId),
    getSlimMerchant: (merchantId: Id, only_fields: string[]) => get(merchantId, { only_fields }),
  };
}
