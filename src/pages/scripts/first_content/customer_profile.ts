import { type MerchantRecord } from '../../../platform/records/merchant_model';
import { pageEnd } from '../../../common/widget/widget_contracts';
import { show, successor } from '../../../modules/customer_profile/sketch_sign_in';
import { read, showFirstContent } from './show_first_content';

void showFirstContent({
  show,
  successor,
  screen: /^#\/widget()/,
  ask: async () => {
    const { merchant, signupMessage, colors } = (await pageEnd('CustomerProfile').call('signInToSketch')) ?? {};
    if (typeof merchant !== 'string' && typeof merchant !== 'number') return [colors, merchant, signupMessage];
    const answer = await read<{ merchant: MerchantRecord }>(`merchants/${merchant}.json`, { without_root_container: true });
    return [colors, answer?.merchant, signupMessage];
  },
});
