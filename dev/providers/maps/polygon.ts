import { Observable, type Listening } from './events.ts';
import { type AnyPoint } from './geometry.ts';
import { type Map, type Overlay } from './map.ts';

interface PolygonOptions {
  map?: Map | null;
  /** One outline, or several. */
  paths?: AnyPoint[] | AnyPoint[][];
  strokeColor?: string;
  strokeOpacity?: number;
  strokeWeight?: number;
  fillColor?: string;
  fillOpacity?: number;
  visible?: boolean;
}

const SVG = 'http://www.w3.org/2000/svg';

export class Polygon extends Observable implements Overlay {
  readonly #element = document.createElementNS(SVG, 'svg');
  readonly #shape = document.createElementNS(SVG, 'path');
  #options: PolygonOptions = {};
  #map: Map | null = null;

  constructor(options: PolygonOptions = {}) {
    super();
    this.#element.append(this.#shape);
    this.#element.style.cssText = 'position: absolute; inset: 0; width: 100%; height: 100%; overflow: visible; pointer-events: none';
    this.#shape.addEventListener('click', domEvent => this.emit('click', { domEvent }));
    this.setOptions(options);
  }

  /** Whoever can be clicked looks and behaves so from now on. */
  override addListener(...listener: Parameters<Observable['addListener']>): Listening {
    const listening = super.addListener(...listener);
    if (this.#map) this.draw(this.#map);
    return listening;
  }

  setOptions({ map, ...options }: PolygonOptions): void {
    this.#options = { ...this.#options, ...options };
    if (map !== undefined) this.setMap(map);
    else if (this.#map) this.draw(this.#map);
  }

  setMap(map: Map | null): void {
    this.#map?.remove(this);
    this.#element.remove();
    this.#map = map;
    map?.pane.prepend(this.#element);
    map?.add(this);
  }

  getMap = () => this.#map;
  setPath = (path: AnyPoint[]) => this.setOptions({ paths: path });
  setPaths = (paths: AnyPoint[] | AnyPoint[][]) => this.setOptions({ paths });
  setVisible = (visible: boolean) => this.setOptions({ visible });

  draw(map: Map): void {
    const { paths = [], strokeColor = '#000', strokeOpacity = 1, strokeWeight = 3, fillColor = '#000', fillOpacity = 0.3, visible } = this.#options;
    const rings = (Array.isArray(paths[0]) ? paths : [paths]) as AnyPoint[][];
    const outline = rings.map(ring =>
      ring
        .flatMap(point => map.placeOf(point) ?? [])
        .map(({ x, y }, index) => `${index ? 'L' : 'M'}${x.toFixed(1)} ${y.toFixed(1)}`)
        .join(''),
    );
    const attributes = {
      d: visible === false ? '' : outline.map(ring => ring && `${ring}Z`).join(''),
      stroke: strokeColor,
      'stroke-opacity': strokeOpacity,
      'stroke-width': strokeWeight,
      fill: fillColor,
      'fill-opacity': fillOpacity,
      'pointer-events': this.hasListener('click') ? 'auto' : 'none',
    };
    for (const [name, value] of Object.entries(attributes)) this.#shape.setAttribute(name, String(value));
  }
}
