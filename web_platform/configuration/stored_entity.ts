import { readStoredActingAs } from '../client/acting_as';
import { type ActingAsEntity } from './global_config';

/** What sign-in and the store pickers leave in local storage; other frames of the origin change it at any time. */
export const STORED_MERCHANT_ID = 'ov_currentMerchantId';
export const STORED_USER_TYPE = 'ov_currentEntityUserType';
export const STORED_ACTING_AS_ENTITY = 'ov_actingAsEntity';

/** Undefined when nothing is stored or the text cannot be read; `source` names the reader in the log. */
export function readActingAsEntity(source: string): ActingAsEntity | undefined {
  return (readStoredActingAs(source).entity as ActingAsEntity | null) ?? undefined;
}

/** The scope under which the server knows a kind of business user. */
export function actorScopeOf(userType: string | null | undefined): string {
  return userType === 'merchant_app_user' ? 'user' : (userType ?? '');
}
