import { type ActingAsEntity } from '../configuration/global_config';
import { sameId } from '../records/same_id';
import { windowState } from '../window/window_store';
import { PageChoice } from './page_choice';
import { readStored, STORED_ACTING_AS_ENTITY, STORED_USER_TYPE } from './page_storage';
import { type Maybe } from './records';
import { type Id } from '../records/product_records';

/** A user of a merchant or distributor may act for another entity; API calls then name it. */
export interface ActingAs {
  entity?: ActingAsEntity | null;
  /** What kind of user acts: "user", "distributor_user". */
  scope?: string | null;
}

export function actingAsParameters({ id, entity_type }: ActingAsEntity, scope?: string | null): Record<string, unknown> {
  return { actor_scope: scope, acting_as_entity: `${id}_${entity_type}` };
}

/** The user as far as somebody in this window has found out; an empty text is nobody. */
export const signedInUser = windowState<{ id?: Maybe<Id> }>('signed-in user', () => ({}));

/** Whoever comes after a session that ran out acts for nobody. */
export function isLeftByOther({ user_id }: ActingAsEntity): boolean {
  const { id } = signedInUser();
  return id != null && user_id != null && !sameId(user_id, id);
}

/** Puts the acting-as parameters in front of the call's own, which win over them. */
export function withActingAs(data: Record<string, unknown>, { entity, scope }: ActingAs): Record<string, unknown> {
  return entity && scope && !isLeftByOther(entity) ? { ...actingAsParameters(entity, scope), ...data } : data;
}

/** The entity as JSON. */
export const pageEntity = windowState('entity of the page', () => new PageChoice(STORED_ACTING_AS_ENTITY, () => readStored(STORED_ACTING_AS_ENTITY) ?? ''));

/** What this page's user has chosen last. `reader` names the caller in the error line. */
export function readStoredActingAs(reader: string): { entity?: ActingAsEntity; scope: string } {
  return { entity: readEntity(reader), scope: actorScopeOf(readStored(STORED_USER_TYPE)) };
}

/** The scope under which the server knows a kind of business user. */
export function actorScopeOf(userType: string | null | undefined): string {
  return userType === 'merchant_app_user' ? 'user' : (userType ?? '');
}

function readEntity(reader: string): ActingAsEntity | undefined {
  try {
    return (JSON.parse(pageEntity().current || 'null') as ActingAsEntity | null) ?? undefined;
  } catch {
    console.error(`[${reader}] failed to parse actingAsEntity from localStorage`);
    return undefined;
  }
}
