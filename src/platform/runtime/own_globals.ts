/**
 * Runs first in every classic script, see tools/build.ts.
 *
 * Browsers offer an element with an id or a name as a global, as long as no script has set one of that name. On a
 * merchant's page anybody may write such markup, in a review or a product's text: a link called
 * "orvaliaWidgetLoaderConfig" would tell us where to send passwords. So each global that we read is set, be it to nothing.
 */
export const OWN_GLOBALS = [
  'orvaliaWidget',
  'Sarvik',
  'SarvikObjects',
  'ovGuid',
  'ovGlobalConfig',
  'ovRawGlobalConfig',
  'orvaliaWebsiteName',
  'orvaliaWidgetLoaderConfig',
  'orvaliaWidgetAPIResourceStorage',
  'orvaliaWidgetInit',
  'orvaliaWidgetReady',
  'orvaliaWidgetPerformAjaxCall',
  'orvaliaWidgetRequestOriginForXHR',
  'orvaliaWidgetUseMainWindowForXHR',
  'orvaliaWidgetIsInTestMode',
  'orvaliaWidgetMartTestStart',
  'OV_CLOURFLARE_TURNSTILE_CLIENT_KEY',
];

for (const name of OWN_GLOBALS) {
  if (!Object.hasOwn(window, name)) Reflect.set(window, name, undefined);
}
