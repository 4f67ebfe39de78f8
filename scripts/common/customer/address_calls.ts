import { type ApiCalls, type ServerRecord } from '../api/api_calls';
import { apiPath, type MaybeId } from '../../../web_platform/client/api_path';

export interface Addresses {
  addresses: ServerRecord[];
  new_address?: ServerRecord;
}

/** The addresses of the signed-in consumer: those for deliveries, or those that are only billed to. */
export function addressBook(api: ApiCalls, kind: 'address' | 'billing_address' = 'address') {
  const change = ({ id }: { id?: MaybeId }, changes: ServerRecord) => api.postJSON<Addresses>(apiPath`users/customer/${kind}/${id}.json`, changes);
  return {
    /** The flags say what it is for. */
    add: (address: object, flags: object = { default: true }) => api.postJSON<Addresses>(`users/customer/${kind}.json`, { ...flags, address }),
    update: (address: { id?: MaybeId }) => change(address, { ...address }),
    delete: ({ id }: { id?: MaybeId }) => api.deleteJSON<Addresses>(apiPath`users/customer/${kind}/${id}.json`),
    setDefault: (address: { id?: MaybeId }) => change(address, { default: true }),
    setDefaultBilling: (address: { id?: MaybeId }) => change(address, { default_billing_address: true }),
  };
}
