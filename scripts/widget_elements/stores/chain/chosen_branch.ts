import { inject, Injectable } from '@angular/core';
import { keepStored, readStored, STORED_MERCHANT_ID } from '../../../../web_platform/client/page_storage';
import { isMainWindow } from '../../../../web_platform/runtime/browser_checks';
import { setCookie } from '../../../../web_platform/runtime/cookies';
import { RemoteStorageService } from '../../../common/addresses/remote_storage';

/** The branch that the shopper buys from. The site's configuration reads it when the next page loads. */
@Injectable({ providedIn: 'root' })
export class ChosenBranch {
  private readonly remote = inject(RemoteStorageService);

  /** Empty when nothing was chosen, and where the browser keeps storage from us. */
  async read(): Promise<string> {
    // The merchant's own page needs nobody to answer.
    return (isMainWindow() ? readStored(STORED_MERCHANT_ID) : await this.remote.fetch(STORED_MERCHANT_ID).catch(() => null)) ?? '';
  }

  /** Resolves when the choice has arrived, so that a reload finds it. */
  async write(id: string): Promise<void> {
    setCookie(STORED_MERCHANT_ID, id);
    if (!isMainWindow()) return void (await this.remote.store(STORED_MERCHANT_ID, id));
    // Where the browser keeps storage from us, the cookie still tells the site's server.
    keepStored(STORED_MERCHANT_ID, id);
  }
}
