import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';
import { settings } from '../../../../settings';
import { PaymentMethod } from '../../../platform/records/payment_method';
import { CustomerManager } from '../../../common/customer/customer_manager';
import { CustomerModel } from '../../../common/customer/customer_model';
import { PaymentService } from '../../../common/payments/payment_service';
import { provideElementServices } from '../../../common/application/element_services';
import { FakePhone } from '../../bridge/fake_phone.testing';
import { PHONE } from '../../bridge/phone';
import { AppShell } from '../../shell/app_shell';
import { ApplePay } from './apple_pay';

const merchant = settings.phoneAppApplePayMerchant;
afterEach(() => void Object.assign(settings, { phoneAppApplePayMerchant: merchant }));

it('has the shopper agree to the total on his iPhone, and pays with the card that comes of it', async () => {
  Object.assign(settings, { phoneAppApplePayMerchant: 'merchant.example' });
  const customer = Object.assign(new CustomerModel({ id: 7 }), { client_token: 'client' });
  customer.creditCards = [new PaymentMethod({ token: 'old', card_type: 'Visa', last_4: '1111' })];
  const saved = new PaymentMethod({ token: 'new', card_type: 'Visa', last_4: '2222' });
  const pay = vi.fn().mockRejectedValueOnce('closed').mockResolvedValue('nonce');
  const addCreditCard = vi
    .fn()
    .mockRejectedValueOnce('The bank says no.')
    .mockResolvedValue([...customer.creditCards, saved]);
  const info = { platform: 'iOS', model: 'Test', manufacturer: 'Apple', version: '26', isVirtual: true } as const;
  TestBed.configureTestingModule({
    providers: [
      provideElementServices(),
      { provide: PHONE, useValue: new FakePhone({ info, applePay: { pay } }) },
      { provide: CustomerManager, useValue: { customer } },
      { provide: AppShell, useValue: { merchant: () => ({ name: 'Vine & Co' }) } },
      { provide: PaymentService, useValue: { addCreditCard } },
    ],
  });
  const applePay = TestBed.inject(ApplePay);
  const total = { key: 'total_amount', title: 'Total', value: '$1,023.45' };
  vi.spyOn(console, 'error').mockImplementation(() => undefined);

  expect(applePay.isOffered).toBe(true);
  expect([applePay.choice(), saved].map(card => applePay.isToBeAsked(card))).toEqual([true, false]);
  await expect(applePay.ask(total)).rejects.toContain('Unable to complete the transaction using apple pay.');
  expect(addCreditCard).not.toHaveBeenCalled();
  await expect(applePay.ask(total)).rejects.toBe("We couldn't complete the apple pay payment: The bank says no.");
  expect(await applePay.ask(total)).toBe(saved);
  expect(pay).toHaveBeenLastCalledWith(expect.objectContaining({ clientToken: 'client', receiver: 'Vine & Co', amount: '1023.45', currency: 'USD' }));
  expect(addCreditCard).toHaveBeenLastCalledWith({ paymentGateway: 'braintree', paymentMethodNonce: 'nonce' });
});

it('pays with no other card when the saved ones could not be loaded', async () => {
  const customer = Object.assign(new CustomerModel({ id: 7 }), { client_token: 'client' });
  const [visa, applePayCard] = [
    new PaymentMethod({ token: 'old', card_type: 'Visa', default: true }),
    new PaymentMethod({ token: 'new', card_type: 'ApplePay' }),
  ];
  TestBed.configureTestingModule({
    providers: [
      provideElementServices(),
      { provide: PHONE, useValue: new FakePhone({ applePay: { pay: async () => 'nonce' } }) },
      { provide: CustomerManager, useValue: { customer } },
      { provide: AppShell, useValue: { merchant: () => undefined } },
      { provide: PaymentService, useValue: { addCreditCard: async () => [visa, applePayCard] } },
    ],
  });
  expect(await TestBed.inject(ApplePay).ask({ key: 'total_amount', title: 'Total', value: '$12.00' })).toBe(applePayCard);
});
