/**
 * Where the shopper is. The top window knows (from switches in its address, else from the browser) and serves its
 * frames, whose `orvaliaWidget.location` asks it.
 */
import type { NetworkLocation } from '../client/calls/location_calls';
import { settings } from '../../../settings';
import { orvaliaWidget } from './orvalia_widget';
import { asPromise, asRejectPromise, log } from './page_utilities';
import { callRemote, type Position } from './remote_calls';
import { asRemoteFunction, register } from './remote_function';
import { getQueryString } from './url_utilities';

const GEOLOCATION_TIMEOUT_MS = 10_000;

export function getOfficeLocation(): Position {
  return { lat: settings.officeLatitude, lng: settings.officeLongitude };
}

/** The position that "?orvalia-office" or "?orvalia-latlng=40.5,-73.25" puts in place of the real one. */
export function getFakeLocation(): Position | undefined {
  const query = getQueryString();
  if (query.includes('orvalia-office')) {
    log('Using the office location');
    return getOfficeLocation();
  }
  if (!query.includes('orvalia-latlng')) return undefined;
  log('Using the latlng location');
  const pair = [...query.matchAll(/orvalia-latlng=(-?\d+\.\d+),(-?\d+\.\d+)/gi)].at(-1);
  return pair && { lat: Number(pair[1]), lng: Number(pair[2]) };
}

export async function getGeoLocation(): Promise<Position> {
  try {
    const { coords } = await new Promise<GeolocationPosition>((resolve, reject) => {
      navigator.geolocation.getCurrentPosition(resolve, reject, { enableHighAccuracy: true, timeout: GEOLOCATION_TIMEOUT_MS, maximumAge: 0 });
    });
    const position = { lat: coords.latitude, lng: coords.longitude };
    log('Got the user location:', position);
    return position;
  } catch (error) {
    log('Failed getting the user location: ', error);
    throw error;
  }
}

/** The server's record for the shopper's network address. */
export async function getIpLocation(): Promise<NetworkLocation> {
  const { result, data, description } = await callRemote('SDK_locationData');
  if (result === 0 && data) {
    log('Got the user location:', data);
    return data;
  }
  log('Failed getting the user location: ', description);
  return asRejectPromise(description);
}

export function getLocation(): Promise<Position> {
  const forced = getFakeLocation();
  return forced ? asPromise(forced) : getGeoLocation();
}

const provider = { getLocation, getFakeLocation, getOfficeLocation, getGeoLocation, getIpLocation };
const NAMES = Object.keys(provider) as (keyof typeof provider)[];

/** In a frame every member answers with a promise. */
export type LocationService = {
  [Name in keyof typeof provider]: () => ReturnType<(typeof provider)[Name]> | Promise<Awaited<ReturnType<(typeof provider)[Name]>>>;
};

declare module './orvalia_widget' {
  interface OrvaliaWidget {
    location?: LocationService;
    __loadOuterLocationInitialized?: boolean;
  }
}

/** For the merchant's page and the phone app's page. */
export function installLocationProvider(): void {
  const widget = orvaliaWidget();
  if (widget.__loadOuterLocationInitialized) return;
  widget.__loadOuterLocationInitialized = true;
  widget.location = provider;
  for (const name of NAMES) register(name, provider[name]);
}

/** For scripts of widget frames. The inline store front runs one in the merchant's page, whose provider stays. */
export function installLocationClient(): void {
  const widget = orvaliaWidget();
  if (widget.__loadOuterLocationInitialized) return;
  widget.location = Object.fromEntries(NAMES.map(name => [name, asRemoteFunction(name)])) as unknown as LocationService;
}
