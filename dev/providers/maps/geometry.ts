/** Points on the globe, and where they lie on a flat map. */

export interface Point {
  lat: number;
  lng: number;
}

export type AnyPoint = Point | LatLng;

export class LatLng {
  readonly #point: Point;

  constructor(lat: number | AnyPoint, lng = 0) {
    // A number is taken as it is, without the check for finite values that toPoint makes on a
    // point.
    this.#point = typeof lat === 'number' ? { lat, lng } : toPoint(lat);
  }

  lat(): number {
    return this.#point.lat;
  }

  lng(): number {
    return this.#point.lng;
  }

  equals(other: AnyPoint | null): boolean {
    return other !== null && toPoint(other).lat === this.lat() && toPoint(other).lng === this.lng();
  }

  toJSON(): Point {
    return { ...this.#point };
  }

  toString(): string {
    return `(${this.lat()}, ${this.lng()})`;
  }
}

export function toPoint(point: AnyPoint): Point {
  // A LatLng has methods called lat and lng, so it must become a plain point before its numbers
  // can be read.
  const { lat, lng } = point instanceof LatLng ? point.toJSON() : point;
  if (!Number.isFinite(lat) || !Number.isFinite(lng)) throw new TypeError('A position needs the numbers lat and lng.');
  return { lat, lng };
}

export class LatLngBounds {
  /**
   * Turned inside out, so the first point extended by becomes all four edges, and south above
   * north means empty.
   */
  #south = Infinity;
  #west = Infinity;
  #north = -Infinity;
  #east = -Infinity;

  constructor(southWest?: AnyPoint | null, northEast?: AnyPoint | null) {
    if (southWest) this.extend(southWest);
    if (northEast) this.extend(northEast);
  }

  extend(point: AnyPoint): this {
    const { lat, lng } = toPoint(point);
    this.#south = Math.min(this.#south, lat);
    this.#north = Math.max(this.#north, lat);
    this.#west = Math.min(this.#west, lng);
    this.#east = Math.max(this.#east, lng);
    return this;
  }

  /**
   * An empty other has infinite corners, which toPoint would refuse with an error, so it is left
   * out.
   */
  union(other: LatLngBounds): this {
    return other.isEmpty() ? this : this.extend(other.getSouthWest()).extend(other.getNorthEast());
  }

  contains(point: AnyPoint): boolean {
    const { lat, lng } = toPoint(point);
    return lat >= this.#south && lat <= this.#north && lng >= this.#west && lng <= this.#east;
  }

  isEmpty(): boolean {
    return this.#south > this.#north;
  }

  /**
   * Ask isEmpty first: without a point, Infinity plus -Infinity makes both numbers NaN.
   */
  getCenter(): LatLng {
    return new LatLng((this.#south + this.#north) / 2, (this.#west + this.#east) / 2);
  }

  getSouthWest(): LatLng {
    return new LatLng(this.#south, this.#west);
  }

  getNorthEast(): LatLng {
    return new LatLng(this.#north, this.#east);
  }

  toJSON() {
    return { south: this.#south, west: this.#west, north: this.#north, east: this.#east };
  }
}

export interface Pixel {
  x: number;
  y: number;
}

/**
 * The world is 256 pixels wide at zoom 0 and doubles with each step: 512 at zoom 1, 1024 at zoom
 * 2.
 */
const WORLD_SIZE = 256;
const EARTH_RADIUS_M = 6378137;
const toRadians = (degrees: number) => (degrees * Math.PI) / 180;

/** The place on a map of the whole world at this zoom. */
export function project({ lat, lng }: Point, zoom: number): Pixel {
  const size = WORLD_SIZE * 2 ** zoom;
  // At a pole the sine is 1 or -1 and the logarithm below would be infinite, so it is held just
  // short of that.
  const sine = Math.min(Math.max(Math.sin(toRadians(lat)), -0.9999), 0.9999);
  return { x: size * (0.5 + lng / 360), y: size * (0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)) };
}

/**
 * Undoes project. At zoom 0 the pixel 128, 128 gives angle 0 and so latitude 0, longitude 0; y = 0
 * gives about 85.05 degrees, the top edge of the square map.
 */
export function unproject({ x, y }: Pixel, zoom: number): Point {
  const size = WORLD_SIZE * 2 ** zoom;
  const angle = Math.PI * (1 - (2 * y) / size);
  return { lat: (Math.atan(Math.sinh(angle)) * 180) / Math.PI, lng: (x / size - 0.5) * 360 };
}

/**
 * About 156543 metres at the equator at zoom 0, half of that at latitude 60, and half again with
 * each zoom step.
 */
export function metresPerPixel(lat: number, zoom: number): number {
  return (Math.cos(toRadians(lat)) * 2 * Math.PI * EARTH_RADIUS_M) / (WORLD_SIZE * 2 ** zoom);
}

/**
 * The haversine formula, in metres over a sphere: one degree of latitude comes to about 111319.
 */
export function distance(from: AnyPoint, to: AnyPoint): number {
  const [start, end] = [toPoint(from), toPoint(to)];
  const height = Math.sin(toRadians(end.lat - start.lat) / 2) ** 2;
  const width = Math.sin(toRadians(end.lng - start.lng) / 2) ** 2;
  return 2 * EARTH_RADIUS_M * Math.asin(Math.sqrt(height + Math.cos(toRadians(start.lat)) * Math.cos(toRadians(end.lat)) * width));
}
