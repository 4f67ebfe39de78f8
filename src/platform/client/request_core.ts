import { settings } from '../../../settings';
import { pageGlobal } from '../window/page_global';
import { type ActingAs, withActingAs } from './acting_as';
import { API_ERROR, type ApiErrorName } from './api_response';
import { apiHosts, findApiHost } from './api_host';
import { getPageGuid, requestGuid } from './guid';
import { getQueryString, removeInternalSwitches } from './host_switches';
import type { ApiResult, DoJSON } from './json_requests';
import type { ApiHost, ApiKey, GUID, InitParams } from './records';
import { type PendingRequest, performRequest, type RequestSettings } from './transport';

/** The part of the merchant's configuration that the client reads: on whose behalf a business user acts. */
interface ActingConfiguration {
  actingAsEntity?: ActingAs['entity'];
  actorScope?: ActingAs['scope'];
}

/** Thrown at the call when the client is used wrongly. A failing request never throws it. */
export class OrvaliaSDKError extends Error {
  override name = 'OrvaliaSDKError';
}

export interface RequestCore {
  init(params: InitParams): void;
  /** Takes one of our hosts, or an address that may hold a switch; anything else means production. */
  setAPIHost(name: ApiHost): void;
  /** Takes any server. */
  setAPIHostByOrigin(origin: string): void;
  getAPIHost(): string;
  getAPIPath(host: string): string;
  setAPIKey(key: ApiKey): void;
  getAPIKey(): ApiKey;
  setGUID(guid: GUID): void;
  getGUID(): GUID;
  setClientOrigin(origin: string | undefined): void;
  getClientOrigin(): string | undefined;
  /** Address of the chat's web socket. */
  getWebsocketPath(): string;

  // The runtime replaces these three to send requests another way. Each is looked up at each call.
  _doJSON: DoJSON;
  _do(type: 'json' | 'html', method: string, url: string, data?: Record<string, unknown>): PendingRequest<unknown>;
  _performAjaxCall(settings: RequestSettings): PendingRequest<unknown>;

  /** Reads a page as text, without cookies and without our parameters. */
  _getHTTP(url: string, data?: Record<string, unknown>): PendingRequest<string>;
  _getQueryString(url?: string): string;
  _getHostByQueryString(query_string: string, ignoreDefault: true): string | undefined;
  _getHostByQueryString(query_string: string, ignoreDefault?: boolean): string;
  _sanitizeUrl(url: string): string;
  _validateNonEmptyString(field_name: string, value: unknown): void;
  _getUrl(url: string): string;

  API_ERROR: typeof API_ERROR;
  /** Compares a result code, as number or text, with an entry of `API_ERROR`. */
  apiCodeMatch(error_string: string | number, error_code: number | ApiErrorName): boolean;
}

/** Gives `namespace` the members above and the state that a window's client starts with. */
export function attachRequestCore(namespace: object): RequestCore {
  let host: string;
  let apiKey: ApiKey;
  let guid = getPageGuid();
  let clientOrigin: string | undefined;
  let isInitialized = false;

  const members: RequestCore = {
    init(params) {
      if (!params?.api_key) throw new OrvaliaSDKError('init must be call with api_key');
      apiKey = params.api_key;
      if (params.api_host) members.setAPIHost(params.api_host);
      if (params.api_guid) members.setGUID(params.api_guid);
      isInitialized = true;
    },
    setAPIHost(name) {
      host = name && Object.values(apiHosts()).includes(name) ? name : members._getHostByQueryString(name);
    },
    setAPIHostByOrigin(origin) {
      host = origin;
    },
    getAPIHost: () => host,
    getAPIPath: ofHost => `${ofHost}/api/v1`,
    setAPIKey(key) {
      members._validateNonEmptyString('key', key);
      apiKey = key;
    },
    getAPIKey: () => apiKey,
    setGUID(newGuid) {
      members._validateNonEmptyString('guid', newGuid);
      guid = newGuid;
    },
    getGUID: () => guid,
    setClientOrigin(origin) {
      clientOrigin = origin;
    },
    getClientOrigin: () => clientOrigin,
    getWebsocketPath() {
      const hosts = apiHosts();
      if (!host?.startsWith('https://')) return settings.chatSocketWithoutTls.replace('{host}', hostName(hosts['orvalia-local'] || host));
      return settings.chatSocket.replace('{host}', hostName((host.includes('staging') && hosts['orvalia-staging']) || hosts['orvalia-production']));
    },

    _doJSON(method, url, data, bypass_key) {
      const { actingAsEntity: entity, actorScope: scope } = pageGlobal<ActingConfiguration>('ovGlobalConfig') ?? {};
      const parameters = withActingAs(data ?? {}, { entity, scope });
      if (!bypass_key) {
        if (!isInitialized) throw new OrvaliaSDKError('SDK must be initialized before any use');
        // The caller's own record gets them, too: whoever keeps it for the next page sends them renewed.
        Object.assign(parameters, {
          api_key: apiKey,
          sdk_guid: guid,
          ov_request_guid: requestGuid(parameters),
          client_origin: clientOrigin,
        });
      }
      return client._do('json', method, url, parameters) as ApiResult;
    },
    _do: (type, method, url, data) =>
      client._performAjaxCall({
        type: method,
        url: members._getUrl(url),
        xhrFields: { withCredentials: type !== 'html' },
        dataType: type,
        data,
      }),
    _performAjaxCall: performRequest,

    _getHTTP: (url, data) => client._do('html', 'GET', url, data) as PendingRequest<string>,
    _getQueryString: getQueryString,
    _getHostByQueryString(query_string: string, ignoreDefault?: boolean) {
      return (findApiHost(query_string) ?? (ignoreDefault ? undefined : settings.apiHostProduction)) as string;
    },
    _sanitizeUrl: removeInternalSwitches,
    _validateNonEmptyString(field_name, value) {
      if (typeof value !== 'string' || !value) {
        throw new OrvaliaSDKError(`${field_name} must be a non-empty string, got: ${value}`);
      }
    },
    _getUrl: url => (/https?:\/\//.test(url) ? url : `${members.getAPIPath(host)}/${url}`),

    API_ERROR,
    apiCodeMatch: (error_string, error_code) => Number.parseInt(String(error_string), 10) === (API_ERROR[error_code as ApiErrorName] ?? error_code),
  };
  const client: RequestCore = Object.assign(namespace, members);

  members.setAPIHost(getQueryString());
  members.init({ api_key: settings.defaultApiKey });
  return client;
}

function hostName(origin: string): string {
  return origin.replace(/^https?:\/\//, '').replace(/:\d+$/, '');
}
