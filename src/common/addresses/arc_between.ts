interface Point {
  readonly lat: number | string | null;
  readonly lng: number | string | null;
}

/** The angle between two places, seen from the middle of the earth. Times its radius it is their distance; NaN when a coordinate is missing. */
export function arcBetween(from: Point, to: Point): number {
  const [[lat, lng], [otherLat, otherLng]] = [radians(from), radians(to)];
  return 2 * Math.asin(Math.sqrt(Math.sin((otherLat - lat) / 2) ** 2 + Math.cos(lat) * Math.cos(otherLat) * Math.sin((otherLng - lng) / 2) ** 2));
}

function radians({ lat, lng }: Point): [number, number] {
  const toRadians = (degrees: number | string | null) => (parseFloat(String(degrees)) * Math.PI) / 180;
  return [toRadians(lat), toRadians(lng)];
}
