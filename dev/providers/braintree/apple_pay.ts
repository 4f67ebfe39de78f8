import { unlessHanging } from '../card_fields/unless_hanging.ts';
import { addPart } from './braintree_global.ts';

addPart('applePay', {
  create: async () => ({
    createPaymentRequest: (request: Record<string, unknown>) => ({
      countryCode: 'US',
      currencyCode: 'USD',
      merchantCapabilities: ['supports3DS'],
      supportedNetworks: ['visa', 'masterCard', 'amex'],
      ...request,
    }),
    performValidation: async ({ validationURL, displayName }: Record<string, string>) => ({ merchantSessionIdentifier: validationURL, displayName }),
    tokenize: async ({ token }: { token: { paymentData: string } }) => ({ nonce: await unlessHanging(token.paymentData), type: 'ApplePayCard' }),
  }),
});
