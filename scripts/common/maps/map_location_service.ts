import { Injectable } from '@angular/core';
import { type MapPoint, type MapSight } from './map_view';

/** Where the page's store picker looks. It outlives the picker, so that one opened again finds the place. */
@Injectable({ providedIn: 'root' })
export class MapLocationService {
  private center: MapSight | null | undefined;
  private follower: (() => void) | undefined;

  updateCenter(center: MapSight | null): void {
    this.center = center;
    this.follower?.();
  }

  getCenter(): MapSight | null | undefined {
    return this.center;
  }

  /** Empty without a centre. */
  latlng(): Partial<MapPoint> {
    return this.center ? { lat: this.center.lat, lng: this.center.lng } : {};
  }

  /** Replaces the follower before, and is called at once when there is a centre. The returned function ends it. */
  onCenterChange(follower: () => void): () => void {
    this.follower = follower;
    if (this.center) follower();
    return () => {
      if (this.follower === follower) this.follower = undefined;
    };
  }
}
