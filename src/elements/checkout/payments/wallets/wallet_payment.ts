import { type PaymentMethod } from '../../../../platform/records/payment_method';

export interface WalletPayment {
  readonly method: PaymentMethod;
  /** What the wallet has asked for, in cents. */
  readonly total: number | undefined;
}

export type Wallet = 'Google Pay' | 'Apple Pay';

interface KnownWallets {
  readonly allowGooglePay?: unknown;
  readonly allowApplePay?: unknown;
  /** Can't be used in this browser. */
  readonly broken: Wallet | undefined;
}

/**
 * The wallet whose own button pays with the method. None for a card, nor for a stored wallet that the site or the browser
 * doesn't know: the server can charge that one without it.
 */
export function walletThatPays(method: PaymentMethod, isStored: boolean, { allowGooglePay, allowApplePay, broken }: KnownWallets): Wallet | undefined {
  const wallet = method.isGooglePay ? 'Google Pay' : method.isApplePay ? 'Apple Pay' : undefined;
  const isUsable = Boolean(wallet === 'Google Pay' ? allowGooglePay : allowApplePay) && broken !== wallet;
  return isStored && !isUsable ? undefined : wallet;
}
