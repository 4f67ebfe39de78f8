import { type PaymentMethod } from '../../../../../web_platform/records/payment_method';

export interface WalletPayment {
  readonly method: PaymentMethod;
  /** What the wallet has asked for, in cents. */
  readonly total: number | undefined;
}
