import { orvaliaWidget } from '../../../../web_platform/runtime/orvalia_widget';
import { configurationGlobals } from '../../core/configuration/global_config';
import { PLATFORM_IS_READY } from '../../core/registration/platform_ready';

/**
 * On a merchant's page the inner frame asks the server, and on a slow line it is there long after the elements; what is
 * asked before is lost. Widget pages have a client of their own.
 */
export async function serverConnection(): Promise<void> {
  const { Sarvik } = window as { Sarvik?: { _doJSON?: unknown } };
  if (Sarvik?._doJSON || configurationGlobals().orvaliaWidgetLoaderConfig?.UseStandaloneRequests || orvaliaWidget().initParams) return;
  await new Promise(resolve => window.addEventListener(PLATFORM_IS_READY, resolve, { once: true }));
}
