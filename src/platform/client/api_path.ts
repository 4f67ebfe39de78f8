import type { EntityReference } from '../configuration/global_config';
import { type Id } from '../records/product_records';

/** A path of the API: apiPath`merchants/${id}/events.json`. What is inserted stays one segment, whatever a page's address holds. */
export function apiPath(texts: TemplateStringsArray, ...segments: (Id | undefined)[]): string {
  return String.raw(texts, ...segments.map(encodeSegment));
}

/** "merchants/7" or "distributors/7", the root of everything that belongs to the entity. */
export function entityPath({ type, id }: EntityReference): string {
  return apiPath`${type + 's'}/${id}`;
}

function encodeSegment(segment: Id | undefined): string {
  // Browsers resolve ".." and "%2E%2E" alike, so dots alone are encoded twice and name nothing.
  return encodeURIComponent(String(segment)).replace(/^\.\.?$/, dots => dots.replaceAll('.', '%252E'));
}
