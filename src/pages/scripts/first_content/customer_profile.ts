import { type MerchantRecord } from '../../../platform/records/merchant_model';
import { pageEnd } from '../../../common/widget/widget_contracts';
import { read, showFirstContent } from './show_first_content';

void showFirstContent({
  screen: /^#\/widget()/,
  ask: async () => {
    const { merchant, signupMessage, colors } = (await pageEnd('CustomerProfile').call('signInToSketch')) ?? {};
    if (typeof merchant !== 'string' && typeof merchant !== 'number') return [colors, merchant, signupMessage];
    const answer = (await read(`merchants/${merchant}.json`, { without_root_container: true })) as { merchant: MerchantRecord } | undefined;
    return [colors, answer?.merchant, signupMessage];
  },
});
