import { expect, it } from 'vitest';
import { AddressModel } from '../../customer/address_model';
import { fieldsOf, reportOf } from './billing_address';

const HOME = new AddressModel({ street_address: '225 W 83rd St', apt: '9C', city: 'New York', state: 'NY', zipcode: '10024', country_code: 'US' });
const ABROAD = new AddressModel({ street_address: '1 Main St', city: 'Paris' });

it.each([
  ['adyen', HOME, { street: '225 W 83rd St', postalCode: '10024', city: 'New York', country: 'US', stateOrProvince: 'NY', houseNumberOrName: '9C' }],
  ['adyen', ABROAD, { street: '1 Main St', postalCode: '', city: 'Paris', country: 'ZZ' }],
  ['adyen', undefined, { postalCode: '', country: '' }],
  [
    'braintree',
    HOME,
    { postalCode: '10024', locality: 'New York', streetAddress: '225 W 83rd St', region: 'NY', extendedAddress: '9C', countryCodeAlpha2: 'US' },
  ],
  ['braintree', ABROAD, { postalCode: '', locality: 'Paris', streetAddress: '1 Main St' }],
  ['stripe', ABROAD, { postalCode: '', countryCode: '', streetAddress: '1 Main St', state: '', city: 'Paris', apt: '' }],
])('writes an address as %s does', (gateway, address, written) => {
  expect(reportOf(fieldsOf(address, gateway), gateway).billingAddress).toEqual(written);
});

it('names the fields that are missing, in the order in which they are told', () => {
  expect(reportOf(fieldsOf(undefined, 'braintree'), 'braintree').invalidFieldKeys).toEqual(['streetAddress', 'state', 'city', 'postalCode']);
  expect(reportOf(fieldsOf(HOME, 'braintree'), 'braintree').invalidFieldKeys).toEqual([]);
});
