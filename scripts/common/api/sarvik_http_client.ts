import { settings } from '../../../settings';
import { type ApiResponse } from '../../../web_platform/client/api_response';
import { generateGUID, getPageGuid } from '../../../web_platform/client/guid';
import { sendReport } from '../../../web_platform/client/reports';
import { PATIENCE_MS } from '../../../web_platform/client/within_patience';
import { configurationGlobals } from '../../../web_platform/configuration/global_config';
import { encodeUrlRequestParams, type Parameters } from './query_string';

export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';

/** A counted click often leads away from the page; the report leaves all the same. */
export const REPORT = 'widget_stat.json';

/** What a request fails with when the server's answer is no envelope. Status 0: there was no answer. */
export interface HttpFailure {
  status: number;
  responseText?: string;
}

/** Calls the API server from the page itself, for pages that ask for it with `UseStandaloneRequests`. */
export class SarvikHttpClient {
  async _doJSON(method: Method, path: string, parameters: Parameters = {}): Promise<ApiResponse> {
    const { apiHost = '', apiKey, clientOrigin } = configurationGlobals().orvaliaWidgetLoaderConfig ?? {};
    const all = {
      api_key: apiKey,
      sdk_guid: getPageGuid(),
      ov_request_guid: generateGUID(),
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

/** A read that is never answered would keep its connection. */
function fetchWithinPatience(url: string, options: RequestInit): Promise<Response> {
  const giveUp = new AbortController();
  if (options.method === 'GET') setTimeout(() => giveUp.abort(), PATIENCE_MS);
  return fetch(url, { ...options, credentials: 'include', signal: giveUp.signal });
}

/** Reports are known by `keepalive`. */
export async function requestEnvelope(url: string, options: RequestInit): Promise<ApiResponse> {
  const response = await (options.keepalive ? sendReport(url, options) : fetchWithinPatience(url, options)).catch(() => null);
  if (!response) throw { status: 0 } satisfies HttpFailure;
  const responseText = await response.text();
  if (!response.ok) throw { status: response.status, responseText } satisfies HttpFailure;
  try {
    return JSON.parse(responseText) as ApiResponse;
  } catch {
    throw { status: response.status, responseText } satisfies HttpFailure;
  }
}
