import { type AddressRecord } from '../../../common/customer/address_model';

/** What the map service is asked about; everything else is the shopper's own. */
const CHECKED_FIELDS = ['street_address', 'city', 'state', 'zipcode'] as const;

export type CheckedField = (typeof CHECKED_FIELDS)[number];

const EMPTY_TEXTS: Record<CheckedField, string> = {
  street_address: "Street address can't be empty",
  city: "City can't be empty",
  state: "State can't be empty",
  zipcode: "Zipcode can't be empty",
};

type Fields = Partial<Record<CheckedField, string | null>>;

/** An address as the map service writes it. */
export type ReferenceAddress = Fields & { apt?: string | null; location?: unknown; place_id?: string | null; country_code?: string };

export function isChecked(entered: AddressRecord, reference: ReferenceAddress | undefined): reference is ReferenceAddress {
  return !!reference && CHECKED_FIELDS.every(field => entered[field] === reference[field]);
}

export function isFound(reference: ReferenceAddress | undefined): reference is ReferenceAddress {
  return CHECKED_FIELDS.some(field => reference?.[field]);
}

/** By field, what the map service has other than the shopper. */
export function fieldMessages(entered: AddressRecord, reference: ReferenceAddress): Partial<Record<CheckedField, string>> {
  return Object.fromEntries(
    CHECKED_FIELDS.flatMap(field => {
      const [own, known] = [entered[field] ?? '', reference[field]];
      if (!known || own.toLowerCase() === known.toLowerCase()) return [];
      return [[field, own ? `is it "${known}"?` : EMPTY_TEXTS[field]]];
    }),
  );
}

/** The place as the map service writes it, and all that only the shopper knows. */
export function addressToSave(entered: AddressRecord, reference: ReferenceAddress): AddressRecord {
  const known = Object.fromEntries(Object.entries(reference).filter(([, value]) => value != null && value !== ''));
  return withTitle({ ...entered, ...known, apt: entered.apt || reference.apt || undefined });
}

export function withTitle(address: AddressRecord): AddressRecord {
  return { ...address, title: address.title || `${address.street_address ?? ''} - ${address.city ?? ''}` };
}
