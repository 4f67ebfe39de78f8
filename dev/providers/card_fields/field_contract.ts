/** Between a provider's script on the shop's page and its fields in frames. What was typed never leaves the frames. */

export type FieldKind = 'number' | 'expirationDate' | 'cvv' | 'ownerName' | 'accountNumber' | 'routingNumber';

export interface FieldReport {
  event: 'ready' | 'focus' | 'blur' | 'change';
  isEmpty: boolean;
  isValid: boolean;
  /** False as soon as no further digit could make it valid. */
  isPotentiallyValid: boolean;
}

/** `group`: the names of the frames whose values make one token. */
export type FieldRequest = { ask: 'focus' } | { ask: 'token'; group: Partial<Record<FieldKind, string>> };
