import { inject, Injectable } from '@angular/core';
import { type Place } from '../addresses/place_address';
import { type MapPoint } from './map_view';
import { MapsAPILoader } from './maps_api_loader';

/** Finds the place of an address, and the address of a place. */
@Injectable({ providedIn: 'root' })
export class Geocoder {
  private readonly mapsLoader = inject(MapsAPILoader);

  /** The best match. Fails when there is none, and when the maps service cannot be had. */
  async find(wanted: { address?: string } | { placeId: string } | { location: MapPoint }): Promise<Place> {
    await this.mapsLoader.load(['geocoding']);
    const { results } = await new google.maps.Geocoder().geocode(wanted);
    if (!results[0]) throw new Error('ZERO_RESULTS');
    return results[0];
  }
}
