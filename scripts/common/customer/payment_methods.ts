import { PaymentMethod } from '../../../web_platform/records/payment_method';

/** Makes records of what the server or another window sent. */
export function toPaymentMethods(records: unknown[] | null | undefined): PaymentMethod[] {
  return (records ?? []).map(record => new PaymentMethod(record));
}

export function withDefaultsFirst(methods: PaymentMethod[]): PaymentMethod[] {
  return methods.toSorted((one, other) => Number(!!other.isDefault) - Number(!!one.isDefault));
}
