import { type ApplePayClient } from '../../../../common/payments/gateways/braintree_services';
import { pageGlobal } from '../../../../platform/window/page_global';

/** What is used of the session that Safari offers. */
interface ApplePaySession {
  onvalidatemerchant: (event: { validationURL: string }) => void;
  onpaymentauthorized: (event: { payment: { token: unknown } }) => void;
  completeMerchantValidation(merchantSession: unknown): void;
  completePayment(status: number): void;
  begin(): void;
  abort(): void;
}

interface ApplePaySessions {
  new (version: number, request: object): ApplePaySession;
  canMakePayments(): boolean;
  readonly STATUS_SUCCESS: number;
  readonly STATUS_FAILURE: number;
}

/**
 * Opens Apple's sheet for the amount ("12.50") and resolves with the nonce of the payment that the shopper authorises.
 * Who closes the sheet pays nothing: then it never resolves.
 *
 * Call it while a click is handled, or the browser opens no sheet.
 */
export function initiateApplePayCheckout(client: ApplePayClient, amount: string): Promise<string> {
  const ApplePaySession = pageGlobal<ApplePaySessions>('ApplePaySession')!;
  if (!ApplePaySession.canMakePayments()) console.warn('This device is not capable of making Apple Pay payments');
  const session = new ApplePaySession(3, client.createPaymentRequest({ total: { label: 'Total', amount }, requiredBillingContactFields: ['postalAddress'] }));

  return new Promise(resolve => {
    session.onvalidatemerchant = async ({ validationURL }) => {
      try {
        session.completeMerchantValidation(await client.performValidation({ validationURL, displayName: 'My Store' }));
      } catch (error) {
        console.error("can't validate merchant", error);
        session.abort(); // or the sheet would wait for ever
      }
    };
    session.onpaymentauthorized = async ({ payment }) => {
      try {
        const { nonce } = await client.tokenize({ token: payment.token });
        resolve(nonce);
        session.completePayment(ApplePaySession.STATUS_SUCCESS);
      } catch (error) {
        console.error('Error tokenizing Apple Pay:', error);
        session.completePayment(ApplePaySession.STATUS_FAILURE);
      }
    };
    session.begin();
  });
}
