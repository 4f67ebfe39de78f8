import { catalogueCalls, merchantCalls } from './catalogue';
import { customerCalls, messageCalls } from './customers';
import { type JSONRequests, jsonRequests } from './json_requests';
import { giftCardCalls, orderCalls } from './orders';
import type { WidgetManifest } from './records';
import { attachRequestCore, type RequestCore } from './request_core';
import { statisticsCalls } from './statistics';

function endpointFamilies(requests: JSONRequests, core: RequestCore) {
  return {
    check: () => requests.getJSON('check.json'),
    getWidgetManifest: () => requests.getJSON<WidgetManifest>('widget_manifest.json'),
    ...statisticsCalls(requests, core.getGUID),
    ...catalogueCalls(requests),
    ...customerCalls(requests, core._getHTTP),
    ...orderCalls(requests),
    merchants: { ...merchantCalls(requests), ...messageCalls(requests), ...giftCardCalls(requests) },
  };
}

/**
 * The API client of a window, the global `Sarvik`. Its members may be replaced.
 *
 * A module that attaches one declares it beside its own code:
 *
 *     declare module './sarvik' {
 *       interface SarvikClient { CartStore: typeof CartStore }
 *     }
 */
export interface SarvikClient extends RequestCore, JSONRequests, ReturnType<typeof endpointFamilies> {}

declare global {
  interface Window {
    /** On a merchant's page it may hold no client, only what other modules attached. */
    Sarvik: SarvikClient;
  }
}

/** Makes a client, on a namespace that may already hold members of other modules. */
export function createSarvik(namespace: object = {}): SarvikClient {
  const core = attachRequestCore(namespace);
  const requests = jsonRequests(core);
  return Object.assign(core, requests, endpointFamilies(requests, core)) as SarvikClient;
}

/** The global of this window, made on first use. A page without a client gets a bare namespace for other members. */
export function sarvik(): SarvikClient {
  return (window.Sarvik ??= {} as SarvikClient);
}

/**
 * Publishes the client of this window. A script that is loaded again finds it and leaves it alone:
 * its key, host and replaced members belong to whoever set them.
 */
export function installSarvik(): SarvikClient {
  const namespace = sarvik();
  return '_doJSON' in namespace ? namespace : createSarvik(namespace);
}
