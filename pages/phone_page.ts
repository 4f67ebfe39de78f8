import type { Settings } from '../settings.ts';
import { ELEMENTS_SCRIPT, HEADER_SCRIPT, LIBRARY_STYLES, libraryScript, mapsScript, MODULE_APPLICATION } from './addresses.ts';
import { layout, preloadModule, script, styleSheet } from './layout.ts';
import type { StartUp } from './page_table.ts';
import type { PlatformPageOptions } from './widget_page.ts';

/** The phone app. The id of its body is what every script recognises the app by. */
export function renderPhonePage({ buildTag, settings, startScript }: Omit<PlatformPageOptions, 'firstContent'>): string {
  const tagged = (address: string) => `${address}?v=${buildTag}`;
  const start: StartUp = { module: 'phoneApp', isPhoneApp: true, scripts: [libraryScript('full'), 'scripts/store_mobile_bundle.js'].map(tagged) };
  return layout({
    title: 'Shop',
    viewport: 'initial-scale=1, maximum-scale=2, user-scalable=yes, width=device-width, viewport-fit=cover',
    head: [
      `<meta http-equiv="Content-Security-Policy" content="${contentPolicy(settings)}">`,
      preloadModule(MODULE_APPLICATION),
      script(tagged(ELEMENTS_SCRIPT)),
      script(mapsScript(settings), { async: true }),
      script(tagged(HEADER_SCRIPT)),
      script('scripts/widgets/check-store-availability.js'),
      script('orvalia-cart-manager.js'),
      styleSheet(tagged(LIBRARY_STYLES)),
      styleSheet(tagged('styles/store_mobile.css')),
      script(settings.phoneBridgeScript),
    ],
    body: { id: 'mobile_client', content: ['<main class="ov-view"></main>', startScript(start)] },
  });
}

/** Payment gateways and merchants bring scripts and pictures from anywhere; texts are never run as code. */
function contentPolicy(settings: Settings): string {
  const apiHosts = [settings.apiHostProduction, settings.apiHostStaging].filter(Boolean);
  const ownHosts = [...apiHosts, settings.assetHost, settings.widgetHostProduction, settings.widgetHostStaging];
  const chats = apiHosts.map(host => new URL(settings.chatSocket.replace('{host}', new URL(host).hostname)).origin);
  const own = "'self' 'unsafe-inline' data: blob: file: filesystem: gap: cdvfile:";
  const rules = {
    'default-src': [own, ...ownHosts, ...chats, ...settings.phoneContentSources],
    'style-src': ["'self' 'unsafe-inline' data: https://fonts.googleapis.com"],
    'script-src': ["* 'self' 'unsafe-inline' data: blob: file:"],
    'img-src': ["* 'self' data: blob: file: filesystem:"],
    'media-src': ["* 'self' blob: file:"],
  };
  return Object.entries(rules)
    .map(([rule, sources]) => `${rule} ${[...new Set(sources)].filter(Boolean).join(' ')}`)
    .join('; ');
}
