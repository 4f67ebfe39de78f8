import { type ApiCalls } from '../api/api_calls';
import { apiPath, type MaybeId } from '../api/api_path';

export const getMerchantRelatedInfo = (api: ApiCalls, merchantId: MaybeId, omitHistory = true) =>
  api.getJSON<{ store_credits?: number; payment_credits?: unknown }>(
    apiPath`users/customer/merchant/${merchantId}.json`,
    omitHistory ? { omit_history: true } : {},
  );
