import { removeInternalSwitches } from './host_switches';
import type { JSONRequests } from './json_requests';
import type { GUID } from './records';
import { addressWithoutSecrets } from './secrets';

/**
 * How widgets and apps report their use. Page loads, app starts and errors travel without the API key,
 * so they arrive from a client in any state.
 */
export function statisticsCalls({ postJSON }: JSONRequests, getGUID: () => GUID) {
  const sendStat = (type: string, attributes: object, bypass_key?: boolean) =>
    postJSON('widget_stat.json', { _type: type, guid: getGUID(), ...attributes }, bypass_key);

  return {
    widgetStat: {
      ping: (user_agent: string, url_origin: string, metadata?: object) =>
        sendStat('WidgetPingStat', { user_agent, url_origin: addressWithoutSecrets(removeInternalSwitches(url_origin)), metadata: metadata ?? {} }, true),
      appPing: (app_id: string, app_version: string, uuid: string, device_info?: object, push_token?: string) =>
        sendStat('WidgetAppPingStat', { app_id, app_version, uuid, device_info, push_token }, true),
      appError: (app_id: string, app_version: string, uuid: string, error: string) =>
        sendStat('WidgetAppErrorStat', { app_id, app_version, uuid, error }, true),
      error: (error: string, error_params?: object) => sendStat('WidgetErrorStat', { error, error_params: error_params ?? {} }, true),
      buy: (click_time: unknown, button_location: { x: number; y: number }, window_size: { width: number; height: number }) =>
        sendStat('WidgetBuyStat', { click_time, button_location, window_size }),
      location: (lat?: number, lng?: number) => sendStat('WidgetLocationStat', { lat, lng }),
      event: (widget_name: string, event_name: string, event_params?: unknown) => sendStat('WidgetEventStat', { widget_name, event_name, event_params }),
    },
  };
}
