/** The phone app's page bundle. No page around the app could tell where the shopper is, so it finds out itself. */
import { settings } from '../../settings';
import { appData } from '../../web_platform/client/calls/app_calls';
import { merchants } from '../../web_platform/client/calls/merchant_calls';
import { chosenStore } from '../../web_platform/runtime/chosen_store';
import { installLocationProvider } from '../../web_platform/runtime/location';
import { whenPlatformIsReady } from '../../web_platform/runtime/platform_ready';
import { knownInWindow } from '../../web_platform/runtime/window_store';
import { type SarvikApiService } from '../../scripts/common/api/sarvik_api_service';
import { bundleOfApp } from '../../app/config/app_id';
import './page_bundle';

window.Sarvik.setClientOrigin(`app://${settings.phoneAppId}`);
installLocationProvider();

// The app's code is still on its way. It makes the same calls and is given these answers.
whenPlatformIsReady(() =>
  knownInWindow<SarvikApiService>('sarvikApi')?.askEarly(api => {
    void appData(api).getConfiguration(bundleOfApp());
    void merchants(api).getContainer('app', chosenStore() || settings.phoneAppMerchantId, { with_open_category_id: true });
  }),
);
