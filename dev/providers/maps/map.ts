import { paletteOf, type Palette, type StyleRule } from './colors.ts';
import { Observable } from './events.ts';
import { followGestures } from './gestures.ts';
import { LatLng, LatLngBounds, project, toPoint, unproject, type AnyPoint, type Pixel } from './geometry.ts';
import { drawLandscape, placeOf, type View } from './landscape.ts';
import { addZoomButtons, STYLES } from './look.ts';

export interface MapOptions {
  center?: AnyPoint;
  zoom?: number;
  minZoom?: number;
  maxZoom?: number;
  styles?: StyleRule[] | null;
  disableDefaultUI?: boolean;
  zoomControl?: boolean;
  scrollwheel?: boolean;
  gestureHandling?: 'auto' | 'cooperative' | 'greedy' | 'none';
}

interface Padding {
  top: number;
  bottom: number;
  left: number;
  right: number;
}

/** Something that stands on a map and moves with it. */
export interface Overlay {
  draw(map: Map): void;
}

const DEEPEST_ZOOM = 20;

export class Map extends Observable {
  readonly #container: HTMLElement;
  readonly #canvas = document.createElement('canvas');
  /** Holds the overlays' elements. */
  readonly pane = document.createElement('div');
  readonly #overlays = new Set<Overlay>();
  readonly #zoomButtons: HTMLElement;
  #options: MapOptions = {};
  #palette: Palette = paletteOf([]);
  #center: LatLng | undefined;
  #zoom: number | undefined;
  #isDrawing = false;
  /** Reading it for each of many markers would lay the page out as often. */
  #size = { width: 0, height: 0 };

  constructor(container: HTMLElement, options: MapOptions = {}) {
    super();
    this.#container = container;
    const root = document.createElement('div');
    root.className = 'demo-map';
    root.tabIndex = 0;
    root.setAttribute('role', 'region');
    root.setAttribute('aria-label', 'Map');
    root.append(Object.assign(document.createElement('style'), { textContent: STYLES }), this.#canvas, this.pane);
    this.#zoomButtons = addZoomButtons(root, step => this.setZoom((this.#zoom ?? 0) + step));
    container.replaceChildren(root);
    followGestures(this, root, () => this.#options);
    this.#measure();
    new ResizeObserver(() => {
      this.#measure();
      this.#redraw();
    }).observe(root);
    this.setOptions(options);
  }

  setOptions({ center, zoom, ...options }: MapOptions): void {
    this.#options = { ...this.#options, ...options };
    this.#palette = paletteOf(this.#options.styles ?? []);
    this.#zoomButtons.hidden = !(this.#options.zoomControl ?? !this.#options.disableDefaultUI);
    if (zoom !== undefined) this.setZoom(zoom);
    if (center) this.setCenter(center);
    this.#redraw();
  }

  getDiv(): HTMLElement {
    return this.#container;
  }

  getCenter(): LatLng | undefined {
    return this.#center;
  }

  setCenter(center: AnyPoint): void {
    if (this.#center?.equals(center)) return;
    this.#center = new LatLng(center);
    this.#changed('center_changed');
  }

  panTo(center: AnyPoint): void {
    this.setCenter(center);
  }

  panBy(x: number, y: number): void {
    const view = this.view();
    if (!view) return;
    const middle = project(view.center, view.zoom);
    this.setCenter(unproject({ x: middle.x + x, y: middle.y + y }, view.zoom));
  }

  getZoom(): number | undefined {
    return this.#zoom;
  }

  /** Around the centre, or around the point that shall stay where it is. */
  setZoom(zoom: number, around?: Pixel): void {
    const wanted = Math.min(Math.max(zoom, this.#options.minZoom ?? 1), this.#options.maxZoom ?? DEEPEST_ZOOM);
    const view = this.view();
    if (wanted === this.#zoom) return;
    this.#zoom = wanted;
    this.#changed('zoom_changed');
    if (view && around) {
      const growth = 2 ** (wanted - view.zoom) - 1;
      const offset = { x: around.x - view.width / 2, y: around.y - view.height / 2 };
      this.panBy(offset.x * growth, offset.y * growth);
    }
  }

  getBounds(): LatLngBounds | undefined {
    const view = this.view();
    if (!view) return undefined;
    const corners = [0, 1].map(corner => this.positionAt({ x: corner * view.width, y: (1 - corner) * view.height })!);
    return new LatLngBounds(...corners);
  }

  fitBounds(bounds: LatLngBounds | ReturnType<LatLngBounds['toJSON']>, padding: number | Padding = 48): void {
    const { south, west, north, east } = bounds instanceof LatLngBounds ? bounds.toJSON() : bounds;
    if (south > north) return;
    const { top, bottom, left, right } = typeof padding === 'number' ? { top: padding, bottom: padding, left: padding, right: padding } : padding;
    const { width, height } = this.#size;
    const [low, high] = [project({ lat: south, lng: west }, 0), project({ lat: north, lng: east }, 0)];
    const room = (size: number, length: number) => Math.log2(Math.max(size, 32) / Math.max(length, 1e-9));
    const zoom = Math.floor(Math.min(room(width - left - right, high.x - low.x), room(height - top - bottom, low.y - high.y), 17));
    this.setZoom(zoom);
    const pixel = 2 ** zoom;
    const center = { x: (low.x + high.x + (right - left) / pixel) / 2, y: (low.y + high.y + (bottom - top) / pixel) / 2 };
    this.setCenter(unproject(center, 0));
  }

  /** Undefined until somebody has said what to show. */
  view(): View | undefined {
    if (!this.#center || this.#zoom === undefined || !this.#size.width) return undefined;
    return { center: toPoint(this.#center), zoom: this.#zoom, ...this.#size };
  }

  #measure(): void {
    this.#size = { width: this.#container.clientWidth, height: this.#container.clientHeight };
  }

  placeOf(point: AnyPoint): Pixel | undefined {
    const view = this.view();
    return view && placeOf(toPoint(point), view);
  }

  positionAt({ x, y }: Pixel): LatLng | undefined {
    const view = this.view();
    if (!view) return undefined;
    const middle = project(view.center, view.zoom);
    return new LatLng(unproject({ x: middle.x + x - view.width / 2, y: middle.y + y - view.height / 2 }, view.zoom));
  }

  add(overlay: Overlay): void {
    this.#overlays.add(overlay);
    overlay.draw(this);
  }

  remove(overlay: Overlay): void {
    this.#overlays.delete(overlay);
  }

  #changed(name: string): void {
    this.#redraw();
    this.emit(name);
  }

  /** Once per frame, however much has changed. */
  #redraw(): void {
    if (this.#isDrawing) return;
    this.#isDrawing = true;
    requestAnimationFrame(() => {
      this.#isDrawing = false;
      const view = this.view();
      if (!view) return;
      const density = devicePixelRatio;
      Object.assign(this.#canvas, { width: view.width * density, height: view.height * density });
      const context = this.#canvas.getContext('2d')!;
      context.scale(density, density);
      drawLandscape(context, view, this.#palette);
      for (const overlay of this.#overlays) overlay.draw(this);
      this.emit('bounds_changed');
      this.emit('idle');
    });
  }
}
