import { expect, it } from 'vitest';
import { openableAddress } from './openable_address';

it.each([
  ['/shop?a=1', `${location.origin}/shop?a=1`],
  ['tel:+12125551234', 'tel:+12125551234'],
  ['sms:+12125551234', 'sms:+12125551234'],
  ['java\nscript:alert(1)', undefined],
  ['data:text/html,<script>', undefined],
  [undefined, undefined],
])('opens %j as %j', (address, expected) => {
  expect(openableAddress(address)).toBe(expected);
});
