import { type CustomerApi } from '../../customer/customer_api';
import { type PaymentSession } from '../../../platform/client/calls/payment_method_calls';

/** What a provider's script needs to start. Asked anew for each form: the server may hand out another key at any time. */
export async function paymentSession(api: CustomerApi): Promise<PaymentSession> {
  const { sessionParams } = api.PaymentMethods;
  if (!sessionParams) throw new Error('Distributor users store no payment methods.');
  return sessionParams();
}
