import { type EntityReference } from '../../../web_platform/configuration/global_config';
import { type EventRecord } from '../../../web_platform/records/event_model';
import { type ApiCalls } from '../../common/api/api_calls';
import { apiPath, entityPath, type MaybeId } from '../../common/api/api_path';
import { type Parameters } from '../../common/api/query_string';

export function events(api: ApiCalls) {
  return {
    getEvents: (entity: EntityReference, skip?: number, limit?: number, parameters: Parameters = {}) =>
      api.getJSON<{ events: EventRecord[] }>(`${entityPath(entity)}/events.json`, { ...parameters, skip, limit }),
    getEvent: (entity: EntityReference, eventId: MaybeId) => api.getJSON<{ event: EventRecord }>(entityPath(entity) + apiPath`/events/${eventId}.json`),
    /** Answers the event with `is_attending` as the server now has it. */
    attendToEvent: (entity: EntityReference, eventId: MaybeId, attendance_status: boolean) =>
      api.postJSON<{ event: EventRecord }>(entityPath(entity) + apiPath`/events/${eventId}/customer_attendance.json`, { attendance_status }),
  };
}
