import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import { type LocationService } from '../../platform/runtime/location';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { GeolocationService } from '../addresses/geolocation_service';
import { MapLocationService } from './map_location_service';
import { type MapArea, type MapMove, type MapPoint, type MapSight } from './map_view';

const REGION_ZOOM = 6;
const STREET_ZOOM = 15;
/** The map reports its own moves late; what it reports within this time is one of them. */
const OWN_MOVE_MS = 1000;
const NUDGE_DELAY_MS = 100;
const NUDGE_PX = 50;
/** The way from the middle to the corner of a map that could not be drawn. */
const SUPPOSED_DIAGONAL_PX = 400;
const METRES_PER_PIXEL = 156_543;

/**
 * The map of a store picker: where it starts, where it looks, and how it moves to stores. It works out a centre also when
 * no map can be drawn, so that a list of stores around it can be had. Each picker provides its own:
 *
 *     @Component({ providers: [PickerMap], template: '<ov-map-view [move]="map.move()" [shopper]="map.shopper()" (moved)="map.report($event)" />' })
 */
@Injectable()
export class PickerMap {
  private readonly geolocation = inject(GeolocationService);
  private readonly location = inject(MapLocationService);

  readonly move = signal<MapMove | undefined>(undefined);
  /** What the map shows now, or would show. */
  readonly sight = signal<MapSight | undefined>(undefined);
  readonly shopper = signal<MapPoint | undefined>(undefined);
  private ownMoveEnds = 0;
  private nudge: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.nudge));
  }

  /** The place of an earlier picker on the page, else the shopper's town, else the shop's. */
  async startingPoint(): Promise<MapPoint> {
    return this.location.getCenter() ?? (await this.geolocation.getGeoIPLocation().catch(() => this.geolocation.getOfficeLocation()));
  }

  /** Far out, because nobody knows yet how far the stores are. */
  showRegion({ lat, lng }: MapPoint): void {
    this.goTo({ lat, lng }, REGION_ZOOM);
  }

  goTo(center: MapPoint, zoom = STREET_ZOOM): void {
    this.move.set({ center, zoom });
    this.look({ lat: center.lat, lng: center.lng, zoom, radius: supposedRadius(center, zoom) });
  }

  showArea(area: MapArea): void {
    this.move.set({ toArea: area });
    const center = { lat: (area.south + area.north) / 2, lng: (area.west + area.east) / 2 };
    this.look({ ...center, zoom: STREET_ZOOM, radius: supposedRadius(center, STREET_ZOOM) });
  }

  /** A store without a place moves nothing. */
  focusOn({ positionLatLng }: { positionLatLng?: MapPoint }): void {
    if (!positionLatLng) return;
    this.holdsStill();
    this.move.set({ center: positionLatLng, zoom: STREET_ZOOM });
    clearTimeout(this.nudge);
    // After a jump the service leaves parts of a map grey until it moves again.
    this.nudge = setTimeout(() => this.move.set({ by: { x: randomPixels(), y: randomPixels() } }), NUDGE_DELAY_MS);
  }

  showAll(stores: readonly { positionLatLng?: MapPoint }[]): void {
    const toPoints = stores.flatMap(({ positionLatLng }) => positionLatLng ?? []);
    if (!toPoints.length) return;
    this.holdsStill();
    this.move.set({ toPoints });
  }

  /** Asks the device through the merchant's page, whose name the shopper knows. Resolves with nothing when that is refused. */
  async locate(): Promise<MapPoint | undefined> {
    const page: LocationService | undefined = orvaliaWidget().location;
    const asked = page?.getLocation() ?? this.geolocation.getLocation();
    const point = await Promise.resolve(asked).catch(() => undefined);
    if (point) this.shopper.set(point);
    return point;
  }

  /** The map shows any place until a picker has said where to start. */
  report(sight: MapSight): void {
    if (this.move()) this.look(sight);
  }

  private look(sight: MapSight): void {
    this.sight.set(sight);
    this.location.updateCenter(sight);
  }

  /** For moves that must not look like the shopper's. */
  holdsStill(): void {
    this.ownMoveEnds = performance.now() + OWN_MOVE_MS;
  }

  isMovingItself(): boolean {
    return performance.now() < this.ownMoveEnds;
  }
}

const randomPixels = () => Math.floor(Math.random() * 2 * NUDGE_PX) - NUDGE_PX;

function supposedRadius({ lat }: MapPoint, zoom: number): number {
  return (METRES_PER_PIXEL * Math.cos((lat * Math.PI) / 180) * SUPPOSED_DIAGONAL_PX) / 2 ** zoom;
}
