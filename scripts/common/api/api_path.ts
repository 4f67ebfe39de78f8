import { path } from '../../../web_platform/client/json_requests';
import { type EntityReference } from '../../../web_platform/configuration/global_config';

export type MaybeId = string | number | undefined;

/** A path of the API whose inserted ids cannot leave their place: apiPath`merchants/${id}/events.json`. */
export function apiPath(texts: TemplateStringsArray, ...ids: MaybeId[]): string {
  return path(texts, ...ids.map(String));
}

/** "merchants/7" or "distributors/7", the root of everything that belongs to the entity. */
export function entityPath({ type, id }: EntityReference): string {
  return apiPath`${type + 's'}/${id}`;
}
