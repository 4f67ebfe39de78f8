import { Injectable, signal } from '@angular/core';
import { type MapPoint, type MapSight } from './map_view';

/** Where the page's store picker looks. It outlives the picker, so that one opened again finds the place. */
@Injectable({ providedIn: 'root' })
export class MapLocationService {
  private readonly center = signal<MapSight | null>(null);

  /** Templates, `computed()` and `effect()` follow it. */
  getCenter(): MapSight | null {
    return this.center();
  }

  updateCenter(center: MapSight | null): void {
    this.center.set(center);
  }

  /** For requests; empty without a centre. */
  latlng(): Partial<MapPoint> {
    const center = this.center();
    return center ? { lat: center.lat, lng: center.lng } : {};
  }
}
