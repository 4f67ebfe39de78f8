import { settings } from '../../../settings';
import { findApiHost } from '../../platform/client/api_host';
import { onceInWindow } from '../../platform/window/window_store';

declare global {
  interface Window {
    /** Set by the phone build's own script; see `src/app/bridge/phone.ts`. */
    orvaliaPhoneBridge?: { readonly session?: { restore(apiHost: string): Promise<void> } };
  }
}

export const apiHost = findApiHost(window.location.href) ?? settings.apiHostProduction;

/** The app would find nobody signed in without it. A phone that refuses starts it all the same. */
export function restoreSession(): Promise<void> {
  return onceInWindow('restored session', async () => {
    try {
      await window.orvaliaPhoneBridge?.session?.restore(apiHost);
    } catch (reason) {
      console.error('No session was restored:', reason);
    }
  });
}
