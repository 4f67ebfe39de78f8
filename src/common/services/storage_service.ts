import { Injectable } from '@angular/core';
import { keepStored, readStored, removeStored } from '../../platform/client/page_storage';
import { serveRemote, type ActionEnvelope } from '../../platform/runtime/remote_calls';
import { storageProvider } from '../../platform/runtime/storage_provider';

/** `value` is stored as text: a flag comes back as "true" or "false". */
interface KeyValueStorage {
  store(key: string, value: unknown): StorageAnswer;
  fetch(key: string): StorageAnswer;
  remove(key: string): StorageAnswer;
}

type StorageAnswer = Promise<string | null | undefined> | undefined;

/**
 * Keeps small values such as the last e-mail address. The widgets of a merchant's page share that page's storage.
 * The phone app's page keeps them itself, also for its frames.
 */
@Injectable({ providedIn: 'root' })
export class StorageService {
  private storage: KeyValueStorage = storageProvider;

  store(key: string, value: unknown): Promise<unknown> {
    return Promise.resolve(this.storage.store(key, value));
  }

  /** Null for a key that was never stored. */
  async fetch(key: string): Promise<string | null> {
    return (await this.storage.fetch(key)) ?? null;
  }

  remove(key: string): Promise<unknown> {
    return Promise.resolve(this.storage.remove(key));
  }

  /** For the phone app on a device. */
  initMobile(): void {
    this.serveItself();
  }

  /** For the phone app in a browser. */
  initWebMobile(): void {
    this.serveItself();
  }

  private serveItself(): void {
    if (this.storage === ownStorage) return;
    this.storage = ownStorage;
    serveRemote('Storage_dispatchAction', request => dispatchAction(request));
  }
}

const ownStorage: KeyValueStorage = {
  async store(key, value) {
    debug('store', key);
    keepStored(key, String(value));
    return undefined;
  },
  async fetch(key) {
    debug('fetch', key);
    return readStored(key);
  },
  async remove(key) {
    debug('remove', key);
    removeStored(key);
    return undefined;
  },
};

function dispatchAction(request: ActionEnvelope): StorageAnswer {
  const { key, value } = (request.action_params ?? {}) as { key: string; value?: unknown };
  switch (request.action_name) {
    case 'store':
      return ownStorage.store(key, value);
    case 'fetch':
      return ownStorage.fetch(key);
    case 'remove':
      return ownStorage.remove(key);
    default:
      console.error('Received an unknown storage action: ', request);
      return undefined;
  }
}

/** The value is never logged: it may be the shopper's. */
function debug(operation: string, key: string): void {
  console.debug(`Storage of this page: ${operation} "${key}"`);
}
