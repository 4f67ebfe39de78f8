import { inject, Injectable } from '@angular/core';
import { Subject, type Observable } from 'rxjs';
import { AddressGeoService } from './address_geo';
import { LAST_LOCATION, LAST_LOCATION_RECORD } from './last_location';
import { type Place, type PlaceAddress } from './place_address';
import { RemoteStorageService } from '../services/remote_storage_service';

export interface LastLocation {
  /** The address on one line. */
  address: string | null;
  /** The record; when fetched, its JSON text. */
  addressObj: PlaceAddress | string | null | undefined;
}

/** The address that the shopper chose last, shared by every frame of the site. */
@Injectable({ providedIn: 'root' })
export class AddressManager {
  private readonly storage = inject(RemoteStorageService);
  private readonly geo = inject(AddressGeoService);
  readonly #changes = new Subject<LastLocation>();

  readonly addressChanged: Observable<LastLocation> = this.#changes.asObservable();

  async fetchLastLocation(): Promise<LastLocation> {
    const address = await this.storage.fetch(LAST_LOCATION);
    const addressObj = await this.storage.fetch(LAST_LOCATION_RECORD);
    // The text stands there when a place without an address was stored.
    return !address || address === 'undefined' ? { address: null, addressObj: null } : { address, addressObj };
  }

  getLastLocation(): Promise<LastLocation> {
    return this.fetchLastLocation();
  }

  storeAddress(place: Place | null | undefined): void {
    if (!place) return;
    const addressObj = this.geo.autocompleteFormat(place);
    void this.storage.store(LAST_LOCATION, place.formatted_address);
    void this.storage.store(LAST_LOCATION_RECORD, JSON.stringify(addressObj));
    this.#changes.next({ address: place.formatted_address ?? null, addressObj });
  }
}
