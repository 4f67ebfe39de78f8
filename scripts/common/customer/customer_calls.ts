import { type ApiCalls } from '../api/api_calls';
import { apiPath, type MaybeId } from '../../../web_platform/client/api_path';

export const getMerchantRelatedInfo = (api: ApiCalls, merchantId: MaybeId, omitHistory = true) =>
  api.getJSON<{ store_credits?: number; payment_credits?: unknown }>(
    apiPath`users/customer/merchant/${merchantId}.json`,
    omitHistory ? { omit_history: true } : {},
  );

/** Fails with the whole envelope: a store may refuse, and an answer may be lost. */
export const deleteCustomer = (api: ApiCalls, merchantId: MaybeId) =>
  api.deleteJSON(apiPath`users/customer/merchant/${merchantId}.json`, true, { id: merchantId });
