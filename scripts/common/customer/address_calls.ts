import { type ApiCalls, type ServerRecord } from '../api/api_calls';
import { apiPath, type MaybeId } from '../api/api_path';

export interface Addresses {
  addresses: ServerRecord[];
  new_address?: ServerRecord;
}

/** Delivery addresses of the signed-in consumer. */
export function addressBook(api: ApiCalls) {
  const change = ({ id }: { id?: MaybeId }, changes: ServerRecord) => api.postJSON<Addresses>(apiPath`users/customer/address/${id}.json`, changes);
  return {
    add: (address: object) => api.postJSON<Addresses>('users/customer/address.json', { default: true, address }),
    update: (address: { id?: MaybeId }) => change(address, { ...address }),
    delete: ({ id }: { id?: MaybeId }) => api.deleteJSON<Addresses>(apiPath`users/customer/address/${id}.json`),
    setDefault: (address: { id?: MaybeId }) => change(address, { default: true }),
    setDefaultBilling: (address: { id?: MaybeId }) => change(address, { default_billing_address: true }),
  };
}
