import { describe, expect, it } from 'vitest';
import { PaymentMethod } from './payment_method';

const stored = (payment_gateway: string, card_type: string, more: object = {}) =>
  new PaymentMethod({
    payment_gateway,
    payment_method_token: 't1',
    info: { card_type, last_4: '1881', expiration_month: 7, expiration_year: '2027', ...more },
  });

describe('PaymentMethod', () => {
  it.each([
    ['braintree', 'Visa', 'isCreditCard', true, '**** **** **** 1881', '07/27'],
    ['adyen', 'visa', 'isCreditCard', false, '**** **** **** 1881', '07/27'],
    ['stripe', 'visa', 'isCreditCard', false, '**** **** **** 1881', '07/27'],
    ['adyen', 'ach', 'isAch', false, '**** **** **** 1881', ''],
    ['braintree', 'GooglePay', 'isGooglePay', false, 'Google Pay', ''],
    ['braintree', 'ApplePay', 'isApplePay', false, 'Apple Pay', ''],
    ['out_of_band', 'OutOfBand', 'isOutOfBand', false, 'Request an Invoice', ''],
    ['payment_credit', 'PaymentCredit', 'isPaymentCredit', false, 'eGift Card Balance', '$12.5'],
  ] as const)('%s %s is of one kind, %s', (gateway, type, kind, canBeDefault, number, expiry) => {
    const method = stored(gateway, type, { meta_data: { current_balance: 12.5 } });
    const kinds = ['isCreditCard', 'isAch', 'isGooglePay', 'isApplePay', 'isOutOfBand', 'isPaymentCredit'] as const;
    expect(kinds.filter(name => method[name])).toEqual([kind]);
    expect([method.canSetAsDefault(), method.formattedNumber(), method.formattedExp()]).toEqual([canBeDefault, number, expiry]);
  });

  it('comes back whole from another window', () => {
    const wallet = PaymentMethod.createGooglePay({ id: 5 }, 'abc');
    const copy = new PaymentMethod(structuredClone({ ...wallet }));
    expect(copy).toEqual(wallet);
    expect([copy.isGooglePay, copy.identifier, copy.isSame(wallet), copy.isSame(null)]).toEqual([true, 'braintree_google_pay_5_abc', true, false]);
  });

  it('reads a legacy card under both names', () => {
    const card = new PaymentMethod({ token: 't1', card_type: 'Visa', last_4: '1881', default: true });
    expect(card).toMatchObject({ paymentGateway: 'braintree', cardType: 'Visa', card_type: 'Visa', isDefault: true, last4: '1881' });
    expect(card.isSame(stored('adyen', 'visa'))).toBe(true);
  });
});
