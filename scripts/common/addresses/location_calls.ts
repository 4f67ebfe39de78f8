import { type ApiCalls } from '../api/api_calls';

/** Where the caller's network address lies. */
export interface NetworkLocation {
  city?: string;
  zip?: string;
  country_code?: string;
  latitude?: number;
  longitude?: number;
}

export const getLocationData = (api: ApiCalls) => api.getJSON<NetworkLocation>('users/location_data.json');
