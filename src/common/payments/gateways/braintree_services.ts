import { pageGlobal } from '../../../platform/window/page_global';

/** What is used of the Braintree web client, version 3.85. Its scripts add one part each to the global `braintree`. */
export interface BraintreeParts {
  client?: { create(options: { authorization: string | undefined }): Promise<BraintreeClient> };
  hostedFields?: { create(options: { client: BraintreeClient; styles: FieldStyles; fields: HostedFieldPlaces }): Promise<HostedFields> };
  applePay?: { create(options: { client: BraintreeClient }): Promise<ApplePayClient> };
}

export type BraintreeClient = object;
export type FieldStyles = Readonly<Record<string, Readonly<Record<string, string>>>>;
export type HostedFieldPlaces = Readonly<Record<string, { readonly container: string | HTMLElement; readonly placeholder?: string }>>;

export interface HostedFieldsEvent {
  /** The key of the field that the event is about. */
  emittedBy: string;
  fields: Record<string, { container: HTMLElement; isPotentiallyValid: boolean }>;
}

export interface HostedFields {
  on(event: 'focus' | 'validityChange' | 'blur' | 'empty', listener: (event: HostedFieldsEvent) => void): void;
  focus(field: string): void;
  tokenize(options: { cardholderName?: string; billingAddress?: Readonly<Record<string, string>> }): Promise<{ nonce: string }>;
  teardown(): Promise<void>;
}

export interface ApplePayClient {
  createPaymentRequest(request: { total: { label: string; amount: string }; requiredBillingContactFields: string[] }): object;
  performValidation(options: { validationURL: string; displayName: string }): Promise<unknown>;
  tokenize(options: { token: unknown }): Promise<{ nonce: string }>;
}

export function braintreeParts(): BraintreeParts {
  return pageGlobal<BraintreeParts>('braintree') ?? {};
}
