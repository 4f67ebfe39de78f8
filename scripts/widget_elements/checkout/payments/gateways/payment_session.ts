import { type PaymentSession } from '../../../core/api/payment_methods';
import { type SarvikApiService } from '../../../core/api/sarvik_api_service';

/** What a provider's script needs to start. Asked anew for each form: the server may hand out another key at any time. */
export async function paymentSession(api: SarvikApiService): Promise<PaymentSession> {
  const { sessionParams } = api.PaymentMethods;
  if (!sessionParams) throw new Error('Distributor users store no payment methods.');
  return sessionParams();
}
