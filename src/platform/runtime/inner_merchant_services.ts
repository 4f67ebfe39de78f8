import { askAgain } from '../client/ask_again';
import type { MerchantRecord } from '../records/merchant_model';
import { serveRemote, type MerchantPolicies } from './remote_calls';
import { orNull, SharedRequests } from './shared_requests';

/** Looks merchants up, once for all windows of the page. */
export function serveMerchants(): void {
  const { Sarvik } = window;
  const merchants = new SharedRequests<MerchantRecord | undefined>();
  const slimMerchants = new SharedRequests<MerchantRecord | undefined>();
  const policies = new SharedRequests<MerchantPolicies>();

  serveRemote('SDK_getMerchant', id =>
    merchants.share(id, async () => {
      const response = await Sarvik.merchants.getDetails(id);
      if (response.result !== 0) merchants.forget(id);
      return response.result === 0 ? response.data?.merchant : undefined;
    }),
  );
  serveRemote('SDK_getSlimMerchant', id =>
    slimMerchants.share(id, async () => {
      const response = await Sarvik.merchants.getMultipleDetails([id]);
      if (response?.result !== 0) slimMerchants.forget(id);
      return response?.result === 0 ? response.data?.[0] : undefined;
    }),
  );
  serveRemote('SDK_getMerchantPolicies', id => policies.share(id, () => findPolicies(id)));
  serveRemote('SDK_preferredMerchants', ids => orNull(askAgain(() => Sarvik.merchants.preferredMerchants(ids))));
}

async function findPolicies(merchantId: string | number): Promise<MerchantPolicies> {
  const { Sarvik } = window;
  const addressOf = async (policy: typeof Sarvik.getPrivacyPolicy) => (await orNull(askAgain(() => policy(merchantId)))) ?? null;
  const [returnAndRefundPolicy, privacyPolicy, termsAndConditions] = await Promise.all([
    addressOf(Sarvik.getReturnAndRefundPolicy),
    addressOf(Sarvik.getPrivacyPolicy),
    addressOf(Sarvik.getTermsAndConditions),
  ]);
  return { returnAndRefundPolicy, privacyPolicy, termsAndConditions };
}
