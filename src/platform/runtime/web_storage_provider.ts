import { readStored, STORED_MERCHANT_ID } from '../client/page_storage';
import { isMainWindow } from './browser_checks';
import { chooseStore, chosenStore } from './chosen_store';
import { orvaliaWidget } from './orvalia_widget';
import { serveRemote, type ActionEnvelope } from './remote_calls';

type Action = 'store' | 'fetch' | 'remove';

/** Serves "Storage_dispatchAction" with this window's local storage: the merchant's page does it for its frames. */
export class WebStorageProvider {
  static instance?: WebStorageProvider;

  readonly _types: Record<Action, ['setItem' | 'getItem' | 'removeItem']> = { store: ['setItem'], fetch: ['getItem'], remove: ['removeItem'] };

  static getInstance(): WebStorageProvider {
    if (!this.instance) {
      const instance = (this.instance = new WebStorageProvider());
      if (orvaliaWidget().utils.remote_function) {
        serveRemote('Storage_dispatchAction', action => instance.dispatchAction(action), isMainWindow());
      }
    }
    return this.instance;
  }

  dispatchAction({ action_name, action_params }: ActionEnvelope): Promise<string | null | undefined> | undefined {
    if (!this.isAction(action_name)) return undefined;
    const { key, value } = action_params as { key: string; value?: unknown };
    return this[action_name](key, value);
  }

  async handleCall(action: Action, key: string, value?: unknown): Promise<string | null | undefined> {
    const [operation] = this._types[action];
    // The site has to know of it too.
    if (key === STORED_MERCHANT_ID && action !== 'remove') return action === 'fetch' ? chosenStore() || null : void chooseStore(value as string);
    const result = (operation === 'getItem' ? readStored(key) : localStorage[operation](key, value as string)) as string | null | undefined;
    console.debug(`StorageService called with: ${action}('${key}', ${JSON.stringify(value)}).Value: ${result}. Mode: native`);
    return result;
  }

  store(key: string, value: unknown): Promise<string | null | undefined> {
    return this.handleCall('store', key, value);
  }

  fetch(key: string): Promise<string | null | undefined> {
    return this.handleCall('fetch', key);
  }

  remove(key: string): Promise<string | null | undefined> {
    return this.handleCall('remove', key);
  }

  private isAction(name: string): name is Action {
    return Object.hasOwn(this._types, name);
  }
}

declare module './orvalia_widget' {
  interface OrvaliaWidget {
    WebStorageProvider?: typeof WebStorageProvider;
    webStorageProvider?: WebStorageProvider;
  }
}

/** For the page deployers' script; a second one keeps the provider of the first. */
export function installWebStorageProvider(): void {
  const widget = orvaliaWidget();
  widget.WebStorageProvider ??= WebStorageProvider;
  widget.webStorageProvider ??= widget.WebStorageProvider.getInstance();
}
