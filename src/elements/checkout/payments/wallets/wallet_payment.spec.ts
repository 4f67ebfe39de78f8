import { expect, it } from 'vitest';
import { PaymentMethod } from '../../../../platform/records/payment_method';
import { walletThatPays } from './wallet_payment';

const GOOGLE_PAY = PaymentMethod.createGooglePay({ id: 7 }, 'a');

it.each([
  ['the wallet of the site', GOOGLE_PAY, false, { allowGooglePay: true, broken: undefined }, 'Google Pay'],
  ['the wallet of the site, also when it is stored', GOOGLE_PAY, true, { allowGooglePay: true, broken: undefined }, 'Google Pay'],
  ['no wallet for a stored one that the site does not allow', GOOGLE_PAY, true, { allowApplePay: true, broken: undefined }, undefined],
  ['no wallet for a stored one that the browser does not know', GOOGLE_PAY, true, { allowGooglePay: true, broken: 'Google Pay' }, undefined],
  ['a wallet that can only say that it does not work here', GOOGLE_PAY, false, { allowGooglePay: true, broken: 'Google Pay' }, 'Google Pay'],
  ['no wallet for a card', new PaymentMethod({ token: 'card' }), true, { allowGooglePay: true, broken: undefined }, undefined],
] as const)('%s pays', (_, method, isStored, wallets, wallet) => {
  expect(walletThatPays(method, isStored, wallets)).toBe(wallet);
});
