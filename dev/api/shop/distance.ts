interface Place {
  latitude: number;
  longitude: number;
}

/** What their network tells of those who give no address. */
export const WHERE_SHOPPERS_ARE = { city: 'New York', state: 'NY', zip: '10024', country_code: 'US', latitude: 40.7838, longitude: -73.9766 };

const MILES_PER_DEGREE = 69.1;

/** Exact enough for a city: a degree of longitude shrinks with the latitude. `coordinates` are [longitude, latitude]. */
export function distanceInMiles(from: Place, [longitude, latitude]: readonly [number, number] | readonly number[]): number {
  const north = (latitude ?? 0) - from.latitude;
  const east = ((longitude ?? 0) - from.longitude) * Math.cos((from.latitude * Math.PI) / 180);
  return Math.hypot(north, east) * MILES_PER_DEGREE;
}
