import { settings } from '../../../settings';
import { type AnalyticsManager } from '../../platform/analytics/analytics_manager';
import { serveAnalytics } from '../../platform/analytics/analytics_receiver';
import { isFramedMainWindow } from '../../platform/runtime/embedder';
import { keptPlaces } from '../../platform/runtime/kept_places';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { type ElementsConfigManager } from '../../platform/configuration/elements_config_manager';
import { type CustomerManager } from '../customer/customer_manager';
import { MANAGERS_ARE_PUBLISHED, PLATFORM_IS_READY } from '../../platform/runtime/platform_ready';
import { analyticsManager, configManager, customerManager } from './window_services';

declare module '../../platform/runtime/orvalia_widget' {
  interface OrvaliaWidget {
    configManager?: ElementsConfigManager;
    customerManager?: CustomerManager;
    analyticsManager?: AnalyticsManager;
  }
}

/** The event may come again; what is published stays. It may also have passed, when the page delays its scripts. */
export function publishManagersWhenReady(): void {
  keptPlaces(); // shelves and search results come late
  const publish = () => {
    if (!followsOuterPage()) initNativeServices();
  };
  window.addEventListener(PLATFORM_IS_READY, publish);
  if (orvaliaWidget().isReady) publish();
}

function initNativeServices(): void {
  const platform = orvaliaWidget();
  platform.configManager ??= configManager();
  customerManager().init();
  platform.customerManager ??= customerManager();
  platform.analyticsManager ??= analyticsManager();
  // Reports wait in the manager for the merchant's trackers. Nobody would hear those that come before a deployer has its configuration.
  serveAnalytics(platform.analyticsManager);
  window.dispatchEvent(new Event(MANAGERS_ARE_PUBLISHED));
}

/** Widget pages in frames follow the managers of the page around them. */
export function followsOuterPage(): boolean {
  return !(location.host === settings.hostedAppHost || window.parent === window || isFramedMainWindow() || isUnderBrowserTest());
}

/** The test runner shows the page in a frame of its own. */
function isUnderBrowserTest(): boolean {
  try {
    return 'Cypress' in window.parent;
  } catch {
    return false; // a frame of another site
  }
}
