import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { SarvikClient } from '../client/sarvik';
import { Customer } from './customer';

const user = {
  id: 1,
  email: 'a@b.example',
  customer_info: { id: 9, name: 'Ann', phone_number: '212', addresses: [{ id: 1 }], billing_addresses: [{ id: 2 }] },
};
const card = { payment_method_token: 't1', payment_gateway: 'adyen', info: { card_type: 'visa', last_4: '1881' } };
const ok = (data?: unknown) => Promise.resolve({ result: 0, data });
const refused = (description: string) => Promise.resolve({ result: 6, description });

let server: Record<string, ReturnType<typeof vi.fn>>;

beforeEach(() => {
  server = {
    emailPass: vi.fn(() => ok({ customer_user: user })),
    token: vi.fn(() => ok({ customer_user: user })),
    universal: vi.fn(() => ok({ merchant_app_user: { name: 'Bo', email: 'bo@b.example', merchant: { id: 3 } } })),
    userDetails: vi.fn(() => ok({ Token: 'client', customer_user: user })),
    list: vi.fn(() => ok([card])),
  };
  window.Sarvik = { ...server, signIn: { with: server }, paymentMethods: { list: server['list'] } } as unknown as SarvikClient;
});

const signIn = () => Customer.logIn('user', { email: 'a@b.example', password: 'x' }, 101);

describe('Customer', () => {
  it('signs in and reads details and cards', async () => {
    const customer = await Customer.logIn('token', { phone_number: '212', token: '1234' }, 101, 'app');
    expect(server['token']).toHaveBeenCalledWith('212', '1234', 'app');
    expect(customer).toMatchObject({ id: 1, customer_id: 9, name: 'Ann', client_token: 'client', allAddresses: [{ id: 1 }, { id: 2 }] });
    expect([customer.isLoggedInWith(), customer.creditCards[0]?.last4]).toEqual(['token', '1881']);
  });

  it.each([
    ['details', 'userDetails', null],
    ['cards', 'list', 'client'],
  ])('stays signed in when the %s cannot be read', async (_what, request, clientToken) => {
    server[request]!.mockRejectedValue({ status: 0 });
    const customer = await signIn();
    expect([customer.isLoggedIn(), customer.name, customer.creditCards, customer.client_token]).toEqual([true, 'Ann', [], clientToken]);
  });

  it('refuses what it cannot sign in with, and passes the server’s refusal on', async () => {
    expect(() => Customer.logIn('twitter' as never, { token: 'x' }, 101)).toThrow(
      'type must be user, token, facebook, apple, google or universal and have data',
    );
    expect(() => Customer.logIn('user', {}, 101)).toThrow('type must be');
    expect(() => Customer.createUser({ email: 'a@b.example', name: 'Ann' }, 101)).toThrow('Must include email, name, password, password_confirmation');
    server['emailPass']!.mockReturnValue(refused('Wrong password'));
    await expect(signIn()).rejects.toEqual({ result: 6, description: 'Wrong password' });
    Object.assign(window.Sarvik, { sendLoginToken: () => refused('Unknown number') });
    await expect(Customer.sendLoginToken({ phone_number: '1' })).rejects.toBe('Failed sending a new code to the user: Unknown number');
  });

  it('takes a business user without details', async () => {
    const customer = await Customer.logIn('universal', { email: 'bo@b.example', password: 'x' }, 101);
    expect(customer).toMatchObject({ name: 'Bo', type: 'MerchantAppUser', merchant: { id: 3 } });
    expect([customer.isLoggedIn(), server['userDetails']!.mock.calls.length]).toEqual([false, 0]);
    expect(Object.keys(new Customer()).at(-1)).toBe('sarvikCustomer');
  });

  it('takes the addresses of each reply', async () => {
    const customer = await signIn();
    const addresses = [
      { id: 4, street: 'Main St', default: true },
      { id: 5, street: '', street_address: 'Elm St', default_billing_address: true },
    ];
    Object.assign(window.Sarvik, { addDeliveryAddress: () => ok({ addresses }), deleteDeliveryAddress: () => ok({ addresses: [] }) });
    await customer.addDeliveryAddress({});
    expect([customer.default_address, customer.billing_address]).toMatchObject([
      { id: 4, street_address: 'Main St', default: true },
      { id: 5, street_address: 'Elm St' },
    ]);
    expect(customer.default_address).not.toHaveProperty('street');
    await customer.deleteDeliveryAddress(4);
    expect([customer.default_address, customer.billing_address, customer.allAddresses]).toEqual([{}, {}, [{ id: 2 }]]);
  });

  it('takes a new default card back when the server refuses it', async () => {
    const customer = await signIn();
    customer.creditCards[0]!.default = true;
    Object.assign(window.Sarvik, { updateCreditCard: () => refused('No such card') });
    const change = customer.setDefaultCard('other');
    expect(customer.creditCards[0]!.default).toBe(false);
    await expect(change).rejects.toThrow('No such card');
    expect(customer.creditCards[0]!.default).toBe(true);
  });

  it('gives the order its way of paying', async () => {
    const customer = await signIn();
    expect(() => Customer.generateCustomer(customer)).toThrow('Must include CreditCard info, UserId and PhoneNumber');
    Object.assign(customer.cardChoice, { type: 'nonce', val: 'n1' });
    expect(Customer.generateCustomer(customer).payment_method).toEqual({ nonce: 'n1' });
    Object.assign(customer.cardChoice, { type: 'token', val: 't1' });
    expect(Customer.generateCustomer(customer).payment_method).toEqual({ payment_method: 't1', payment_method_token: 't1', payment_gateway: 'adyen' });
    const store = Customer.fromEntity({ merchant: { merchant: { id: 17 } } }, 'retailer');
    expect(Customer.generateCustomer(store).payment_method).toEqual({ payment_method_token: 'out_of_band_17', payment_gateway: 'out_of_band' });
  });

  it('can be sent to another window', async () => {
    expect(structuredClone(await signIn())).toMatchObject({ sarvikCustomer: true, name: 'Ann' });
  });
});
