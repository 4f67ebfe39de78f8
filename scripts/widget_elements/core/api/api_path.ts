import { type EntityReference } from '../configuration/global_config';

export type Id = string | number | undefined;

/** A path of the API whose inserted ids cannot leave their place: apiPath`merchants/${id}/events.json`. */
export function apiPath(texts: TemplateStringsArray, ...ids: Id[]): string {
  return String.raw({ raw: texts }, ...ids.map(id => encodeSegment(String(id))));
}

/** "merchants/7" or "distributors/7", the root of everything that belongs to the entity. */
export function entityPath({ type, id }: EntityReference): string {
  return apiPath`${type + 's'}/${id}`;
}

function encodeSegment(text: string): string {
  // A lone dot or two mean "here" and "above" in an address, encoded or not.
  return /^\.{1,2}$/.test(text) ? '' : encodeURIComponent(text);
}
