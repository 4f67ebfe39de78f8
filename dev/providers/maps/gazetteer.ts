/**
 * The addresses that the demo's maps service knows: some streets with all their house numbers, postal codes and towns. Any other
 * address in the country it takes as it was typed, so that whoever tries the demo finds his own.
 */
import { distance, type Point } from './geometry.ts';
import { typedAddress } from './typed_address.ts';

interface Town {
  city: string;
  state: string;
  zipcode?: string;
}

export interface Address extends Town {
  number?: string;
  street?: string;
  apt?: string;
  location: Point;
}

/** A street from one corner to another; numbers between them lie between them. */
interface Street extends Required<Town> {
  street: string;
  from: [number: number, lat: number, lng: number];
  to: [number: number, lat: number, lng: number];
}

const TOWNS: Record<string, string> = { 'New York': 'NY', Brooklyn: 'NY', Queens: 'NY', Bronx: 'NY', Hoboken: 'NJ', 'Jersey City': 'NJ', Secaucus: 'NJ' };

const STREETS: Street[] = `
  Amsterdam Ave|New York|10024|300 40.78 -73.9805|600 40.7893 -73.9737
  Amsterdam Ave|New York|10025|700 40.7925 -73.9713|1040 40.803 -73.964
  Broadway|New York|10024|2150 40.7805 -73.9812|2460 40.79 -73.9745
  Broadway|New York|10007|200 40.711 -74.009|300 40.7155 -74.005
  Columbus Ave|New York|10024|300 40.778 -73.978|620 40.7893 -73.97
  W 83rd St|New York|10024|100 40.7848 -73.9745|320 40.788 -73.981
  W 79th St|New York|10024|100 40.7823 -73.9755|400 40.7857 -73.9835
  5th Ave|New York|10001|150 40.7395 -73.991|420 40.751 -73.9825
  Park Ave|New York|10016|1 40.7465 -73.9812|120 40.7515 -73.978
  Lexington Ave|New York|10021|900 40.7668 -73.966|1100 40.7738 -73.9607
  Prince St|New York|10012|1 40.723 -73.994|200 40.7262 -74.0025
  Bleecker St|New York|10014|200 40.729 -74.0015|420 40.736 -74.005
  Court St|Brooklyn|11231|100 40.6905 -73.9923|500 40.6775 -73.998
  Sands St|Brooklyn|11201|1 40.6995 -73.9895|200 40.7 -73.982
  7th Ave|Brooklyn|11215|100 40.6747 -73.9751|500 40.661 -73.9865
  5th Ave|Brooklyn|11215|200 40.6765 -73.9802|600 40.664 -73.991
  Bedford Ave|Brooklyn|11211|100 40.7195 -73.9555|400 40.7105 -73.964
  Vernon Blvd|Queens|11101|4600 40.7455 -73.9535|5100 40.742 -73.954
  Washington St|Hoboken|07030|1 40.7366 -74.0309|1400 40.7535 -74.0262
  River St|Hoboken|07030|1 40.7357 -74.0292|200 40.739 -74.0282
  Grove St|Jersey City|07302|100 40.7165 -74.045|500 40.727 -74.042
  Commerce Rd|Secaucus|07094|10 40.7795 -74.0685|200 40.7845 -74.062`
  .trim()
  .split('\n')
  .map(line => {
    const [street, city, zipcode, ...corners] = line.trim().split('|') as [string, string, string, string, string];
    const [from, to] = corners.map(corner => corner.split(' ').map(Number) as Street['from']);
    return { street, city, state: TOWNS[city]!, zipcode, from: from!, to: to! };
  });

const ZIPCODES: Address[] = `10001 40.7506 -73.9972, 10002 40.7157 -73.9863, 10003 40.7318 -73.9892, 10007 40.7139 -74.0078, 10011 40.7418 -74.0002,
  10012 40.7255 -73.9983, 10014 40.734 -74.006, 10016 40.7451 -73.9781, 10019 40.7657 -73.9852, 10021 40.7694 -73.9588, 10023 40.7762 -73.9825,
  10024 40.7869 -73.9758, 10025 40.7988 -73.9685, 10027 40.8115 -73.953, 10451 40.8205 -73.9235, 11201 40.6943 -73.9903, 11205 40.6945 -73.9665,
  11211 40.7126 -73.9533, 11215 40.6628 -73.9865, 11217 40.6816 -73.9797, 11231 40.679 -74.001, 11101 40.747 -73.939, 11354 40.7685 -73.8275,
  07030 40.7453 -74.0279, 07302 40.7206 -74.0465, 07094 40.7811 -74.0658`
  .split(',')
  .map(entry => {
    const [zipcode, lat, lng] = entry.trim().split(' ') as [string, string, string];
    const city = townOf(zipcode);
    return { city, state: TOWNS[city]!, zipcode, location: { lat: Number(lat), lng: Number(lng) } };
  });

const CITIES: Address[] = Object.entries(TOWNS).map(([city, state]) => ({ city, state, location: ZIPCODES.find(area => area.city === city)!.location }));

/** What the text may mean, the likeliest first. */
export function search(text: string): Address[] {
  const words = wordsOf(text);
  if (!words.length) return [];
  const number = /^\d+$/.test(words[0]!) && words.length > 1 ? words[0] : undefined;
  const inStreets = STREETS.map(street => ({
    street,
    hits: hits(number ? words.slice(1) : words, wordsOf(`${street.street} ${street.city} ${street.state} ${street.zipcode} usa`)),
  }))
    .filter(({ hits, street }) => hits > 0 && wordsOf(street.street).some(name => words.some(word => name.startsWith(word))))
    .sort((one, other) => Number(isOn(other.street, number)) - Number(isOn(one.street, number)))
    .map(({ street }) => addressOn(street, number));
  const areas = [...CITIES, ...ZIPCODES].filter(({ city, state, zipcode = '' }) => hits(words, wordsOf(`${city} ${state} ${zipcode} usa`)) > 0);
  const known = [...(number ? [] : areas), ...inStreets].slice(0, 5);
  return known.length ? known : [typedAddress(text, ZIPCODES)].filter(address => address !== undefined);
}

export const locate = (text: string): Address | undefined => search(text)[0];

export function nearest(point: Point): Address | undefined {
  const houses = STREETS.flatMap(street => {
    const [first, last] = [street.from[0], street.to[0]];
    return Array.from({ length: 41 }, (_, step) => addressOn(street, String(Math.round(first + ((last - first) * step) / 40))));
  });
  const closest = houses.reduce((best, house) => (distance(house.location, point) < distance(best.location, point) ? house : best));
  return distance(closest.location, point) < 100_000 ? closest : undefined;
}

function addressOn({ street, city, state, zipcode, from, to }: Street, number: string | undefined): Address {
  const share = number ? Math.min(Math.max((Number(number) - from[0]) / (to[0] - from[0]), 0), 1) : 0.5;
  return { number, street, city, state, zipcode, location: { lat: from[1] + (to[1] - from[1]) * share, lng: from[2] + (to[2] - from[2]) * share } };
}

function isOn({ from, to }: Street, number: string | undefined): boolean {
  return Number(number) >= from[0] && Number(number) <= to[0];
}

/** How many names the words begin; none when one word fits nowhere. */
function hits(words: readonly string[], names: readonly string[]): number {
  return words.every(word => names.some(name => name.startsWith(word))) ? words.length : 0;
}

const SHORT: Record<string, string> = { avenue: 'ave', street: 'st', west: 'w', road: 'rd', boulevard: 'blvd', fifth: '5th', seventh: '7th' };

function wordsOf(text: string): string[] {
  return text
    .toLowerCase()
    .split(/[^a-z0-9]+/)
    .filter(Boolean)
    .map(word => SHORT[word] ?? word);
}

function townOf(zipcode: string): string {
  const prefixes: Record<string, string> = {
    '100': 'New York',
    '104': 'Bronx',
    '112': 'Brooklyn',
    '111': 'Queens',
    '113': 'Queens',
    '0703': 'Hoboken',
    '0730': 'Jersey City',
    '0709': 'Secaucus',
  };
  return Object.entries(prefixes).find(([prefix]) => zipcode.startsWith(prefix))![1];
}
