import { inject, Injectable } from '@angular/core';
import { type Id } from '../../platform/records/product_records';
import { RemoteStorageService } from '../../common/services/remote_storage_service';

const STORAGE_KEY = 'popupsInvocationTimes-v2';

/** When each pop-up was shown in this browser, in milliseconds, the oldest first. */
export type InvocationTimes = Record<string, number[]>;

export const popupUuid = (key: string, id: Id) => `${key}-${id}`;

/** Remembers on all pages of the site which pop-ups a shopper has seen. */
@Injectable({ providedIn: 'root' })
export class PopupManagerService {
  private readonly storage = inject(RemoteStorageService);
  private lastRecording = Promise.resolve();

  readonly buildPopupLocalStoreUuid = popupUuid;

  async getInvocationTimes(): Promise<InvocationTimes> {
    try {
      return readTimes(await this.storage.fetch(STORAGE_KEY));
    } catch (error) {
      console.error('[PopupManagerService] getInvocationTimes', error);
      throw error;
    }
  }

  /**
   * Times are written one after the other, each with what all before it have written. One that fails is lost, and the pop-up
   * open all the same.
   */
  setInvocationTime(key: string, id: Id): Promise<void> {
    this.lastRecording = this.lastRecording
      .then(() => this.record(popupUuid(key, id)))
      .catch(error => console.error('[PopupManagerService] setInvocationTime', error));
    return this.lastRecording;
  }

  private async record(uuid: string): Promise<void> {
    const times = await this.getInvocationTimes();
    (times[uuid] ??= []).push(Date.now());
    await this.storage.store(STORAGE_KEY, JSON.stringify(times));
  }
}

/** What can't be read, another script's or half a record, must not keep all pop-ups away for good. */
function readTimes(text: string | null): InvocationTimes {
  if (!text) return {};
  try {
    const times = Object.entries(JSON.parse(text) as Record<string, unknown>);
    return Object.fromEntries(times.filter((entry): entry is [string, number[]] => Array.isArray(entry[1])));
  } catch {
    console.error('[PopupManagerService] getInvocationTimes: error parsing data:', text);
    return {};
  }
}
