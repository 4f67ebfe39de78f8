import { expect, it } from 'vitest';
import { parseErrorMessage } from './checkout_errors';

it.each([
  [{ errors: ['Gift name is missing', 'Gift phone number is missing'] }, 'Please enter the gift recipient name', 'gift_data'],
  [{ errors: [], description: 'an invalid address was provided: 5th' }, 'an invalid address was provided: 5th', 'address'],
  [{ errors: 'an invalid address was provided: 6th' }, 'an invalid address was provided: 6th', 'address'],
  ["Couldn't retrieve the customer address", 'Please enter a valid address', 'address'],
  [{ description: 'The field payment_method is empty' }, 'Please enter a valid payment method', 'credit_card'],
  ['PAYMENT_METHOD', 'PAYMENT_METHOD', ''],
  [{ status: 0 }, 'The shop does not answer. Please check your connection and try again.', ''],
])('%j tells "%s" and marks "%s"', (failure, message, value) => {
  expect(parseErrorMessage(failure)).toEqual({ message, value });
});
