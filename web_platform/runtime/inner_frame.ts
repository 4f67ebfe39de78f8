/**
 * The hidden inner frame: the one API client of a merchant's page, with caches that all windows of the page share.
 *
 * It registers its services and then calls "innerIsReady". The page answers with "SDK_setAPIHost" and, once that is
 * done, with "initInner" and the merchant's key; see embed_loader.ts.
 */
import { settings } from '../../settings';
import { preloadWidgetAssetsIfNeeded, type PageTraits } from './asset_preload';
import { isAmong } from './embedder';
import { serveClient } from './inner_client_services';
import { serveMerchants } from './inner_merchant_services';
import { serveStatistics } from './inner_statistics';
import { log } from './log';
import { post } from './messages';
import { orvaliaWidget } from './orvalia_widget';
import { performOnMainWindow } from './parameter_sync';
import { callRemote, serveRemote, type HostRecord } from './remote_calls';
import { installResourceServer } from './resource_server';

declare module './orvalia_widget' {
  interface OrvaliaWidget extends PageTraits {
    /** In the inner frame, for code that runs there: the merchant's page. */
    parent?: { addScript(src: string): void };
  }
}

export function startInnerFrame(): void {
  const fetchFile = installResourceServer();
  serveRemote('SDK_setAPIHost', host => {
    adoptHost(host);
    preloadWidgetAssetsIfNeeded(orvaliaWidget(), fetchFile);
    const { Sarvik } = window;
    if (host.useOrigin && isAmong(settings.hostedSites, host.origin)) Sarvik.setAPIHostByOrigin(host.origin);
    else Sarvik.setAPIHost(host.currentUrl);
  });
  serveClient();
  serveMerchants();
  serveStatistics();

  orvaliaWidget().parent = { addScript: src => post('addScript', { src }) };
  serveRemote('loadedOnMainWindow', isTopWindow => {
    orvaliaWidget().loadedOnMainWindow = isTopWindow;
  });
  serveRemote('initInner', params => {
    log('initInner was called with:', params);
    orvaliaWidget().initParams = params;
    window.Sarvik.init(params);
  });
  // Goes last: whoever hears it finds every service.
  void callRemote('innerIsReady');
}

function adoptHost({ currentUrl, useMainWindowForXHR, useStandaloneRequests, guid, clientOrigin }: HostRecord): void {
  const { Sarvik } = window;
  Object.assign(orvaliaWidget(), { originURL: currentUrl, useMainWindowForXHR, useStandaloneRequests });
  if (useMainWindowForXHR) performOnMainWindow(Sarvik);
  if (guid) Sarvik.setGUID(guid);
  if (clientOrigin) Sarvik.setClientOrigin(clientOrigin);
}
