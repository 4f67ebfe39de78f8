/** What the Google Pay page uses of Google's client and of the payment gateway's. */

export interface PaymentData {
  paymentMethodData: unknown;
}

export interface PaymentsClient {
  isReadyToPay(request: Record<string, unknown>): Promise<{ result: boolean }>;
  createButton(options: Record<string, unknown>): HTMLElement;
  prefetchPaymentData(request: unknown): void;
  loadPaymentData(request: unknown): Promise<PaymentData>;
}

export interface GooglePayWindow {
  google?: { payments: { api: { PaymentsClient: new (options: { environment: string }) => PaymentsClient } } };
}

/** The gateway's Google Payment component. */
export interface GooglePayment {
  createPaymentDataRequest(overrides?: Record<string, unknown>): { allowedPaymentMethods: unknown };
  parseResponse(paymentData: PaymentData): Promise<unknown>;
}

export interface GatewayWindow {
  braintree?: {
    client: { create(options: { authorization: string }): Promise<unknown> };
    googlePayment: { create(options: Record<string, unknown>): Promise<GooglePayment> };
  };
}
