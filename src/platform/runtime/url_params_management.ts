import { orvaliaWidget } from './orvalia_widget';
import { getCurrentURL } from './url_utilities';

/** Adds a history entry whose address opens one club or event: "?club-id=3" for `club_id`. The page does not reload. */
export function addUrlToHistory(provider: string, merchantId: string | number, paramName: string, argument: string | number): void {
  const [address = '', fragment] = getCurrentURL().split(/#(.*)/s);
  const separator = address.includes('?') ? '&' : '?';
  window.history.pushState(
    { [`ov_${paramName}`]: argument, ov_merchant_id: merchantId },
    provider,
    // A parameter behind the "#" would leave the page the same: nobody would notice the way back.
    `${address}${separator}${paramName.replace('_', '-')}=${argument}${fragment === undefined ? '' : `#${fragment}`}`,
  );
}

const urlParamsManagement = { addUrlToHistory };

declare module './orvalia_widget' {
  interface OrvaliaUtils {
    url_params_management: typeof urlParamsManagement;
  }
}

export function installUrlParamsManagement(): void {
  orvaliaWidget().utils.url_params_management = urlParamsManagement;
}
