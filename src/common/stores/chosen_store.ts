import { inject, Injectable } from '@angular/core';
import { STORED_MERCHANT_ID } from '../../platform/client/page_storage';
import { isMainWindow } from '../../platform/runtime/browser_checks';
import { chooseStore, chosenStore, STORED_MERCHANT_NAME } from '../../platform/runtime/chosen_store';
import { RemoteStorageService } from '../services/remote_storage_service';
import { type Id } from '../../platform/records/product_records';

/** The store that the shopper buys from, for screens in any window. The site shows its shelves from the next page on. */
@Injectable({ providedIn: 'root' })
export class ChosenStore {
  private readonly remote = inject(RemoteStorageService);

  /** Empty when nothing was chosen. */
  async read(): Promise<string> {
    // The merchant's own page needs nobody to answer.
    return (isMainWindow() ? chosenStore() : await this.remote.fetch(STORED_MERCHANT_ID).catch(() => null)) ?? '';
  }

  async readName(): Promise<string | null> {
    return this.remote.fetch(STORED_MERCHANT_NAME).catch(() => null);
  }

  /** Resolves when the choice has arrived, so that a reload finds it. */
  async write(id: Id, name?: string | null): Promise<void> {
    if (isMainWindow()) return chooseStore(id, name);
    await this.remote.store(STORED_MERCHANT_ID, String(id));
    if (name) await this.remote.store(STORED_MERCHANT_NAME, name);
  }
}
