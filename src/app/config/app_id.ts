import { getQueryStringParam } from '../../platform/runtime/url_utilities';
import { settings } from '../../../settings';

export const addressParam = (name: string) => getQueryStringParam(name) ?? getQueryStringParam(name, location.href);

/** The merchants' tools show any app in a browser, by its id. */
export const studioAppId = () => ('orvaliaPhoneBridge' in window ? undefined : addressParam('app-id'));

/** The id by which the server knows the app. */
export const bundleOfApp = () => studioAppId() || settings.phoneAppId;
