import { addPart } from './braintree_global.ts';

addPart('client', {
  async create({ authorization }: { authorization?: string }) {
    if (!authorization) throw Object.assign(new Error('Authorization is invalid.'), { code: 'INVALID_AUTHORIZATION' });
    return { getConfiguration: () => ({ gatewayConfiguration: { environment: 'sandbox' } }) };
  },
});
