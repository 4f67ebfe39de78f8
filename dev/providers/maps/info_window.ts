/*
 * Shows a bubble with content and a close button on a map, over a marker or at a position of its
 * own. Opening puts the element into the map's pane and registers the window as an overlay; draw
 * then turns the position into pixels. Closing undoes both, and the options survive it for the
 * next opening.
 */
import { Observable } from './events.ts';
import { type AnyPoint } from './geometry.ts';
import { Map, type Overlay } from './map.ts';
import { type Marker } from './marker.ts';

interface InfoWindowOptions {
  content?: string | Node | null;
  position?: AnyPoint;
  pixelOffset?: { width: number; height: number };
}

/** A bubble over a marker, or over a place. */
export class InfoWindow extends Observable implements Overlay {
  readonly #element = document.createElement('div');
  readonly #content = document.createElement('div');
  #options: InfoWindowOptions = {};
  #map: Map | undefined;
  #anchor: Marker | undefined;

  constructor(options: InfoWindowOptions = {}) {
    super();
    this.#element.className = 'demo-map-window';
    const close = Object.assign(document.createElement('button'), { type: 'button', textContent: '×' });
    close.setAttribute('aria-label', 'Close');
    // The event follows the closing, and comes from the button alone: close itself emits nothing.
    close.addEventListener('click', () => {
      this.close();
      this.emit('closeclick');
    });
    this.#element.append(this.#content, close);
    this.setOptions(options);
  }

  setOptions(options: InfoWindowOptions): void {
    // Merged over the old options, so that setContent keeps the position and setPosition the
    // content.
    this.#options = { ...this.#options, ...options };
    const { content } = this.#options;
    if (typeof content === 'string') this.#content.innerHTML = content;
    else this.#content.replaceChildren(...(content ? [content] : []));
  }

  setContent = (content: string | Node | null) => this.setOptions({ content });
  getContent = () => this.#options.content;
  setPosition = (position: AnyPoint) => this.setOptions({ position });

  open(where?: Map | { map?: Map; anchor?: Marker }, anchor?: Marker): void {
    const options = where instanceof Map ? { map: where, anchor } : (where ?? {});
    // Must come before the new map is stored, since close takes the window off the map in #map.
    this.close();
    this.#anchor = options.anchor;
    this.#map = options.map ?? options.anchor?.getMap() ?? undefined;
    this.#map?.pane.append(this.#element);
    this.#map?.add(this);
  }

  close(): void {
    this.#map?.remove(this);
    this.#map = undefined;
    this.#element.remove();
  }

  draw(map: Map): void {
    // A marker's position wins over the window's own.
    const position = this.#anchor?.getPosition() ?? this.#options.position;
    const place = position && map.placeOf(position);
    const { width = 0, height = 0 } = this.#options.pixelOffset ?? {};
    // Ten pixels of air above the marker. With a marker 40 high at y = 200, top is 150, and the
    // transform in the styles puts the window's lower edge there.
    const above = (this.#anchor?.height() ?? 0) + 10;
    if (place) Object.assign(this.#element.style, { left: `${place.x + width}px`, top: `${place.y + height - above}px` });
  }
}
