import { Component, DestroyRef, effect, type ElementRef, inject, input, viewChild } from '@angular/core';
import { GoogleMap } from '@angular/google-maps';
import { type MapPoint } from './map_view';

/** A small box over a marker that stays open. */
@Component({
  selector: 'ov-map-callout',
  template: `<span #box class="ov-map-callout"
    ><strong>{{ callout().strong }}</strong> {{ callout().text }}</span
  >`,
  styles: `
    :host {
      display: none;
    }
    .ov-map-callout {
      color: #1f1f22;
      font-size: 13px;
      white-space: nowrap;
    }
    strong {
      color: var(--ov-action-on-light);
    }
  `,
})
export class MapCallout {
  readonly position = input.required<MapPoint>();
  /** How high the marker is, in pixels. */
  readonly above = input(0);
  readonly callout = input.required<{ strong: string; text: string }>();
  private readonly box = viewChild.required<ElementRef<HTMLElement>>('box');

  constructor() {
    const { googleMap: map } = inject(GoogleMap);
    const bubble = new google.maps.InfoWindow({ headerDisabled: true, disableAutoPan: true });
    effect(() => {
      bubble.setOptions({ position: this.position(), content: this.box().nativeElement, pixelOffset: new google.maps.Size(0, -this.above()) });
      bubble.open({ map, shouldFocus: false });
    });
    inject(DestroyRef).onDestroy(() => bubble.close());
  }
}
