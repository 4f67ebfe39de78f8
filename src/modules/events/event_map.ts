import { Component, computed, inject, input } from '@angular/core';
import { OV_ASSETS } from '../../common/constants';
import { GeolocationService } from '../../common/addresses/geolocation_service';
import { loaded } from '../../common/loading/loaded';
import { PLACE_MAP_STYLES } from '../../common/maps/map_styles';
import { MapView, type MarkerOnMap } from '../../common/maps/map_view';

const PIN_PX = 40;

/** The place of an event. An address that can't be found shows nothing; it stands in words above. */
@Component({
  selector: 'ov-event-map',
  imports: [MapView],
  template: `
    @if (place.value(); as point) {
      <ov-map-view [center]="point" [markers]="markers()" [styles]="styles" />
    }
  `,
  styles: ':host { display: block; height: 100% }',
})
export class EventMap {
  private readonly geolocation = inject(GeolocationService);

  readonly address = input.required<string>();

  protected readonly styles = PLACE_MAP_STYLES;
  protected readonly place = loaded({ for: () => this.address(), ask: address => this.geolocation.geocodeAddress(address) });
  protected readonly markers = computed<MarkerOnMap[]>(() => {
    const position = this.place.value();
    return position ? [{ id: 'event', position, title: this.address(), icon: `${OV_ASSETS}orvalia_map_marker.png`, iconSize: PIN_PX }] : [];
  });
}
