import { settings } from '../../../settings';
import { type ApiResponse } from '../../platform/client/api_response';
import { getPageGuid, requestGuid } from '../../platform/client/guid';
import { type Method, REPORT, requestEnvelope } from '../../platform/client/request_envelope';
import { configurationGlobals } from '../../platform/configuration/global_config';
import { encodeUrlRequestParams, type Parameters } from './query_string';

/** Calls the API server from the page itself, for pages that ask for it with `UseStandaloneRequests`. */
export class SarvikHttpClient {
  async _doJSON(method: Method, path: string, given: Parameters = {}): Promise<ApiResponse> {
    const parameters = { ...given };
    const { apiHost = '', apiKey, clientOrigin } = configurationGlobals().orvaliaWidgetLoaderConfig ?? {};
    const all = {
      api_key: apiKey,
      sdk_guid: getPageGuid(),
      ov_request_guid: requestGuid(parameters),
      client_origin: clientOrigin,
      local: true,
      ...parameters,
    };
    const url = `${apiHost}/api/v1/${path}`;
    return method === 'POST' || method === 'PUT'
      ? requestEnvelope(url, { method, keepalive: path === REPORT, headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(all) })
      : requestEnvelope(`${url}${path.includes('?') ? '&' : '?'}${encodeUrlRequestParams(all)}`, { method });
  }

  encodeUrlRequestParams = encodeUrlRequestParams;

  /** Asks for a script that every ad blocker stops. Which status it comes with does not matter. */
  async isAdBlockRunning(): Promise<boolean> {
    if (!settings.adBlockProbe) return false;
    try {
      await fetch(settings.adBlockProbe, { mode: 'no-cors', credentials: 'omit' });
      return false;
    } catch {
      return true;
    }
  }
}
