import { Component, computed, inject, input, output, signal, viewChild } from '@angular/core';
import { GoogleMap, MapMarker, MapPolygon } from '@angular/google-maps';
import { settings } from '../../../settings';
import { MAP_STYLES } from './map_styles';
import { MapsAPILoader } from './maps_api_loader';

export interface MapPoint {
  lat: number;
  lng: number;
}

export interface MarkerOnMap {
  id: string | number;
  position: MapPoint;
  /** Its name, also for screen readers. */
  title: string;
  label?: string;
  /** A picture of 50 by 50 pixels; without one the service draws its own pin. */
  icon?: string;
}

export interface AreaOnMap {
  outline: MapPoint[];
  color: string;
}

const ICON_SIZE_PX = 50;

/**
 * A map with markers and outlined areas, as large as its container: the only place that knows how the maps service
 * draws. It shows nothing until the service has come.
 *
 *     <ov-map-view [center]="point" [markers]="[{ id: 1, position, title: 'Main Street', label: '1' }]" (markerClick)="show($event.id)" />
 */
@Component({
  selector: 'ov-map-view',
  imports: [GoogleMap, MapMarker, MapPolygon],
  template: `
    @if (isReady()) {
      <google-map
        width="100%"
        height="100%"
        [center]="center() ?? DEFAULT_CENTER"
        [zoom]="zoom()"
        [options]="options()"
        (mapClick)="mapClick.emit()"
        (centerChanged)="reportCenter()"
        (zoomChanged)="isZooming = true"
        (boundsChanged)="reportZoom()"
      >
        @for (area of areas(); track $index) {
          <map-polygon
            [paths]="area.outline"
            [options]="{ clickable: false, strokeColor: area.color, strokeOpacity: 0.8, strokeWeight: 2, fillColor: area.color, fillOpacity: 0.2 }"
          />
        }
        @for (marker of drawnMarkers(); track marker.id) {
          <map-marker [position]="marker.position" [options]="marker.options" (mapClick)="markerClick.emit(marker.source)" />
        }
      </google-map>
    }
  `,
  styles: ':host { display: block; width: 100%; height: 100%; }',
})
export class MapView<Marker extends MarkerOnMap = MarkerOnMap> {
  /** A new value moves the map; it may then be moved away by hand. */
  readonly center = input<MapPoint>();
  readonly zoom = input(12);
  readonly styles = input(MAP_STYLES);
  readonly hasZoomControl = input(true);
  readonly markers = input<readonly Marker[]>([]);
  readonly areas = input<readonly AreaOnMap[]>([]);

  readonly markerClick = output<Marker>();
  /** A click beside the markers. */
  readonly mapClick = output();
  readonly centerChanged = output<MapPoint>();
  /** The corners that are in view after a change of the zoom. */
  readonly zoomed = output<{ center: MapPoint; northEast: MapPoint }>();

  protected readonly DEFAULT_CENTER: MapPoint = { lat: settings.officeLatitude, lng: settings.officeLongitude };
  protected readonly isReady = signal(false);
  protected readonly options = computed<google.maps.MapOptions>(() => ({
    fullscreenControl: false,
    streetViewControl: false,
    mapTypeControl: false,
    zoomControl: this.hasZoomControl(),
    styles: this.styles(),
  }));
  protected readonly drawnMarkers = computed(() =>
    this.markers().map(marker => ({ id: marker.id, position: marker.position, source: marker, options: toOptions(marker) })),
  );

  private readonly map = viewChild(GoogleMap);
  /** The view's corners follow a moment after the zoom. */
  protected isZooming = false;

  constructor() {
    inject(MapsAPILoader)
      .load(['maps', 'marker'])
      .then(
        () => this.isReady.set(true),
        (reason: unknown) => console.warn('Maps API loader failed', reason),
      );
  }

  protected reportCenter(): void {
    const center = this.map()?.getCenter()?.toJSON();
    if (center) this.centerChanged.emit(center);
  }

  protected reportZoom(): void {
    const [center, bounds] = [this.map()?.getCenter(), this.map()?.getBounds()];
    if (!this.isZooming || !center || !bounds) return;
    this.isZooming = false;
    this.zoomed.emit({ center: center.toJSON(), northEast: bounds.getNorthEast().toJSON() });
  }
}

function toOptions({ title, label, icon }: MarkerOnMap): google.maps.MarkerOptions {
  const size = icon && new google.maps.Size(ICON_SIZE_PX, ICON_SIZE_PX);
  return { title, label: label ?? '', draggable: false, optimized: true, ...(icon && size && { icon: { url: icon, size, scaledSize: size } }) };
}
