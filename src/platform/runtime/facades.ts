import { addressWithoutSecrets } from '../client/secrets';
import { isMainWindow } from './browser_checks';
import { orvaliaWidget } from './orvalia_widget';
import { callRemote, notifyRemote, type ActionEnvelope } from './remote_calls';
import { getCurrentURL } from './url_utilities';

declare module './orvalia_widget' {
  interface OrvaliaWidget {
    stats?: typeof stats;
    analytics?: typeof analytics;
  }
}

/** Usage statistics, posted to the server by the hidden inner frame. */
export const stats = {
  sendPing(user_agent: string, url_origin: string, metadata?: object) {
    return callRemote('sendPingStat', { user_agent, url_origin, metadata });
  },
  sendBuy(click_time: unknown, button_location: { x: number; y: number }, window_size: { width: number; height: number }) {
    return callRemote('sendBuyStat', { click_time, button_location, window_size });
  },
  location(lat: number, lng: number) {
    return callRemote('sendLocationStat', { lat, lng });
  },
  sendEvent(widget_name: string, event_name: string, event_params?: unknown) {
    return callRemote('sendEvent', { widget_name, event_name, event_params });
  },
  trackLoadEvent(widget_name: string): void {
    const { hostname } = window.location;
    const event_params = {
      user_agent: navigator.userAgent,
      url: addressWithoutSecrets(getCurrentURL()),
      hostname,
      referrer: addressWithoutSecrets(document.referrer),
    };
    notifyRemote('sendEvent', { widget_name, event_name: 'loaded', event_params });
  },
};

/** Reports to the window that runs the analytics manager. Nobody waits for a report, so nothing remembers it. */
export const analytics = {
  makeCall(action_name: string, params?: unknown) {
    return isPhoneApp() ? undefined : callRemote('Analytics_dispatchAction', envelope(action_name, params), isMainWindow());
  },
  /** The deployers give `{ids}`, a list of pixel ids. */
  initFacebook: (data: unknown) => report('initFacebook', data),
  setUserId: (id: unknown) => report('setUserId', { id }),
  trackView: (title: string, page?: string, host?: string) => report('trackView', { title, path: page, host }),
  productPage: (product_json: string) => report('productPage', { product: product_json }),
  trackEvent: (category: string, action: string, label?: string) => report('trackEvent', { action, category, label }),
  trackException: (description: string, isFatal = false) => report('trackException', { description, fatal: isFatal }),
  trackRaw: (data?: unknown) => report('trackRaw', data),
  trackTiming: (name: string, value: number, category?: string, label?: string) => report('trackTiming', { name, value, category, label }),
  setDimension: (id: number, data: unknown) => notifyRemote('setDimension', { dimension: id, data }),
  trackLocation: (url: string) => notifyRemote('trackLocation', url),
};

function report(action_name: string, params?: unknown): void {
  if (!isPhoneApp()) notifyRemote('Analytics_dispatchAction', envelope(action_name, params), isMainWindow());
}

function envelope(action_name: string, action_params: unknown = {}): ActionEnvelope {
  return { action_name, action_params };
}

/** The phone app reports through its own dispatcher. */
function isPhoneApp(): boolean {
  return !!document.getElementById('mobile_client');
}

export function installStats(): void {
  orvaliaWidget().stats = stats;
}

/** The first script's facade stays. */
export function installAnalytics(): void {
  orvaliaWidget().analytics ??= analytics;
}
