/**
 * The local storage of this window. A browser may keep it from a page, because the shopper blocks it or the page stands
 * in a frame of another site: nothing is found then, and nothing kept.
 */
export function readStored(key: string): string | null {
  return withStorage(storage => storage.getItem(key)) ?? null;
}

export function keepStored(key: string, value: string): void {
  withStorage(storage => storage.setItem(key, value));
}

export function removeStored(key: string): void {
  withStorage(storage => storage.removeItem(key));
}

function withStorage<Result>(use: (storage: Storage) => Result): Result | undefined {
  try {
    return use(localStorage);
  } catch {
    return undefined; // forbidden, or full
  }
}

/** What is kept by key on pages that may not store anything. */
const pageMemory = new Map<string, string>();

/** Notes that the page itself goes by, too: it remembers them where the browser doesn't. */
export const notes = {
  keys: (): string[] => [...new Set([...(withStorage(storage => Object.keys(storage)) ?? []), ...pageMemory.keys()])],
  // A full storage still has the note before.
  read: (key: string): string | undefined => pageMemory.get(key) ?? readStored(key) ?? undefined,
  keep(key: string, text: string): void {
    keepStored(key, text);
    if (readStored(key) === text) pageMemory.delete(key);
    else pageMemory.set(key, text);
  },
  remove(key: string): void {
    removeStored(key);
    pageMemory.delete(key);
  },
};

/** What sign-in and the store pickers leave there; other frames of the origin change it at any time. */
export const STORED_MERCHANT_ID = 'ov_currentMerchantId';
export const STORED_USER_TYPE = 'ov_currentEntityUserType';
export const STORED_ACTING_AS_ENTITY = 'ov_actingAsEntity';
