import { readStored } from './page_storage';

/** A user of a merchant or distributor may act for another entity; API calls then name it. */
export interface ActingAs {
  entity?: { id: string | number; entity_type: string } | null;
  /** What kind of user acts: "user", "distributor_user". */
  scope?: string | null;
}

export interface ActingAsOptions {
  /** The elements' API service also sends the entity when there is no scope. */
  mayLackScope?: boolean;
}

/** Puts the acting-as parameters in front of the call's own, which win over them. */
export function withActingAs(
  data: Record<string, unknown>,
  { entity, scope }: ActingAs,
  { mayLackScope = false }: ActingAsOptions = {},
): Record<string, unknown> {
  if (!entity || !(scope || mayLackScope)) return data;
  return { actor_scope: scope, acting_as_entity: `${entity.id}_${entity.entity_type}`, ...data };
}

/** What this window's storage says at this moment. `reader` names the caller in the error line. */
export function readStoredActingAs(reader: string): ActingAs {
  const scope = readStored('ov_currentEntityUserType');
  const entity = readStored('ov_actingAsEntity');
  return { entity: entity ? parseEntity(entity, reader) : null, scope: scope === 'merchant_app_user' ? 'user' : scope };
}

function parseEntity(text: string, reader: string): ActingAs['entity'] {
  try {
    return JSON.parse(text);
  } catch {
    console.error(`[${reader}] failed to parse actingAsEntity from localStorage`);
    return null;
  }
}
