/** Keeps small values (last store, last offer type) in the storage of the merchant's page, whichever window asks. */
import { isMainWindow } from './browser_checks';
import { orvaliaWidget } from './orvalia_widget';
import { callRemote } from './remote_calls';

/** Nothing in the phone app on a device, whose page keeps its values itself. */
function makeCall(action: string, params: object = {}) {
  const isOnDevice = document.getElementById('mobile_client') && 'orvaliaPhoneBridge' in window;
  return isOnDevice ? undefined : callRemote('Storage_dispatchAction', { action_name: action, action_params: params }, isMainWindow());
}

export const storageProvider = {
  makeCall,
  store: (key: string, value: unknown) => makeCall('store', { key, value }),
  /** Resolves with the stored text, or null. */
  fetch: (key: string) => makeCall('fetch', { key }),
  remove: (key: string) => makeCall('remove', { key }),
};

declare module './orvalia_widget' {
  interface OrvaliaUtils {
    storageProvider: typeof storageProvider;
  }
}

export function installStorageProvider(): void {
  orvaliaWidget().utils.storageProvider ??= storageProvider;
}
