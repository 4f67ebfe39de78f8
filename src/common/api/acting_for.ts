import { type ApiCalls } from './api_calls';
import { type Parameters } from './query_string';

/** For calls that name the store that the user acts for themselves, as "<id>_<entity type>". */
export function actingFor({ actorScope: actor_scope }: ApiCalls, acting_as_entity: string | undefined): Parameters {
  return actor_scope && acting_as_entity ? { actor_scope, acting_as_entity } : {};
}
