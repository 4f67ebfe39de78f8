import type { AnswerKind, ServerCalls } from '../server_calls';

/** Where the caller's network address lies. */
export interface NetworkLocation {
  city?: string;
  zip?: string;
  country_code?: string;
  latitude?: number;
  longitude?: number;
}

export const getLocationData = <Kind extends AnswerKind>(api: ServerCalls<Kind>) => api.getJSON<NetworkLocation>('users/location_data.json');
