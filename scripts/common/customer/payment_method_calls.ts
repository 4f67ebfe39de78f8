import { BANK_PATIENCE_MS } from '../../../web_platform/client/within_patience';
import { type ApiCalls, type ServerRecord } from '../api/api_calls';

/** How the server writes a stored card or bank account; read by `PaymentMethod`. */
export type PaymentMethodRecord = ServerRecord;

export interface PaymentSession {
  stripe_publishable_key?: string;
  adyen_session_params?: { environment: string; client_key: string };
}

export interface StoredPaymentMethod {
  token?: string;
  paymentGateway?: string;
}

/** `payment_receiver` names who is to be paid, as "<id>_<type>". */
export type ReceiverParameters = ServerRecord & { payment_receiver?: string };

export function consumerPaymentMethods(api: ApiCalls) {
  return {
    list: (payment_receiver?: string) => api.getJSON<PaymentMethodRecord[]>('payments/customers/payment_methods.json', { payment_receiver }),
    delete: ({ token, paymentGateway }: StoredPaymentMethod, payment_receiver?: string) =>
      api.deleteJSON<PaymentMethodRecord[]>('payments/customers/payment_methods.json', false, {
        payment_method_id: token,
        payment_gateway: paymentGateway,
        payment_receiver,
      }),
    setDefault: ({ token }: StoredPaymentMethod) => api.postJSON('users/customer/update_credit_card.json', { is_default: true, card_token: token }),
    ...storing(api, 'customers'),
  };
}

export function merchantPaymentMethods(api: ApiCalls) {
  return {
    list: () => api.getJSON<PaymentMethodRecord[]>('payments/merchants/payment_methods.json'),
    ...storing(api, 'merchants'),
  };
}

export function distributorPaymentMethods(api: ApiCalls) {
  return { list: () => api.getJSON<PaymentMethodRecord[]>('payments/distributors/payment_methods.json') };
}

function storing(api: ApiCalls, owner: 'customers' | 'merchants') {
  return {
    store: (parameters: ReceiverParameters) =>
      api.postJSON<PaymentMethodRecord[]>(`payments/${owner}/payment_methods.json`, withReceiver(parameters), false, BANK_PATIENCE_MS),
    sessionParams: () => api.getJSON<PaymentSession>(`payments/${owner}/payment_methods/session_params.json`),
    ownerVerification: (parameters: ReceiverParameters) =>
      api.postJSON(`payments/${owner}/payment_method_verification/owner_verification`, withReceiver(parameters), false, BANK_PATIENCE_MS),
  };
}

function withReceiver(parameters: ReceiverParameters): ReceiverParameters {
  if (!parameters.payment_receiver) throw new Error('payment method params must contain a payment_receiver');
  return parameters;
}
