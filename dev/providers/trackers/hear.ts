import { PROVIDER_ORIGIN } from '../provider_origin.ts';

/** Trackers send what they hear to their servers, also from a page that is being left. This one tells the stand-in API. */
export function hear(service: 'google' | 'facebook', command: ArrayLike<unknown>): void {
  navigator.sendBeacon(`${PROVIDER_ORIGIN}/api/v1/tracked/${service}`, JSON.stringify(Array.from(command)));
}
