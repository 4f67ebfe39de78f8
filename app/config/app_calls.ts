/** What the app asks the server first. The page's own script does so while the app is on its way, see `phone_bundle.ts`. */
import { apiPath } from '../../web_platform/client/api_path';
import { getQueryStringParam } from '../../web_platform/runtime/url_utilities';
import { type ApiCalls } from '../../scripts/common/api/api_calls';
import { settings } from '../../settings';

export const addressParam = (name: string) => getQueryStringParam(name) ?? getQueryStringParam(name, location.href);

/** The merchants' tools show any app in a browser, by its id. */
export const studioAppId = () => ('orvaliaPhoneBridge' in window ? undefined : addressParam('app-id'));

/** Unchecked: see `readAppConfiguration()`. */
export const getAppConfiguration = (api: ApiCalls) => api.getJSON(apiPath`app_data/${studioAppId() ?? settings.phoneAppId}.json`);

/** The store's front, as the merchant has laid it out for the app. */
export const getFront = <Container>(api: ApiCalls, storeId: string | number) =>
  api.getJSON<Container>(apiPath`merchants/${storeId}/app_categories.json`, { with_open_category_id: true });
