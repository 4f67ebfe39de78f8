import { type Id } from '../../../web_platform/records/product_records';

/** A user's postal address. Every field is copied from the server's record; other fields are left behind. */
export class AddressModel {
  declare id?: Id;
  declare title?: string;
  declare recipient_name?: string;
  declare street_address?: string;
  declare apt?: string;
  declare city?: string;
  declare district?: string;
  declare state?: string;
  declare province?: string;
  declare zipcode?: string;
  declare country_code?: string;
  declare full_address?: string;
  declare location?: unknown;
  /** The map service's name for the place. */
  declare place_id?: string;
  declare delivery_note?: string;
  declare default?: boolean;
  declare default_billing_address?: boolean;

  constructor(record?: AddressRecord) {
    for (const field of FIELDS) {
      if (record?.[field] !== undefined) Reflect.set(this, field, record[field]);
    }
  }
}

export type AddressRecord = AddressModel;

const FIELDS: readonly (keyof AddressModel)[] = [
  'id',
  'title',
  'recipient_name',
  'street_address',
  'apt',
  'city',
  'district',
  'state',
  'province',
  'zipcode',
  'country_code',
  'full_address',
  'location',
  'place_id',
  'delivery_note',
  'default',
  'default_billing_address',
];
