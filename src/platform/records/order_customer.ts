import type { Address } from '../client/records';
import type { Customer } from './customer';
import { sameId } from './same_id';
import type { Id } from './product_records';

/** A store's or distributor's record, as the server sends it. */
export interface BusinessEntity {
  id?: Id;
  name?: string;
  email?: string;
  phone?: string;
  merchant?: { merchant?: { id?: Id } };
}

/** The customer as an order carries it. */
export interface OrderForm {
  id: Id | null;
  phone_number: string | null;
  address: Address;
  billing_address: Address;
  payment_method: Record<string, unknown>;
  storeCredits: unknown;
}

export function orderFormOf(customer: Customer): OrderForm {
  const { id, phone_number, default_address: address, billing_address, storeCredits, cardChoice, entityType } = customer;
  if (address?.street && !address.street_address) address.street_address = address.street;
  if (entityType === 'customer' && !(cardChoice.type && cardChoice.val && id && phone_number)) {
    throw new Error('Must include CreditCard info, UserId and PhoneNumber');
  }
  return { id, phone_number, address, billing_address, payment_method: paymentOf(customer), storeCredits };
}

function paymentOf({ entityType, rawEntity, cardChoice: { type, val }, creditCards }: Customer): Record<string, unknown> {
  if (entityType === 'retailer') return onAccount(rawEntity.merchant?.merchant?.id);
  if (entityType === 'distributor') return onAccount(rawEntity.id);
  const card = creditCards.find(({ token }) => sameId(token, val));
  return card ? { payment_method: card.token, payment_method_token: card.token, payment_gateway: card.paymentGateway } : { [type!]: val };
}

function onAccount(id: Id | undefined): Record<string, unknown> {
  return { payment_method_token: `out_of_band_${id}`, payment_gateway: 'out_of_band' };
}
