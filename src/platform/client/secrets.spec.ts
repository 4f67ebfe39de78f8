import { expect, it } from 'vitest';
import { addressWithoutSecrets } from './secrets';

it.each([
  ['https://shop.example/?reset_password_token=abc&utm_source=mail#top', 'https://shop.example/?reset_password_token=&utm_source=mail#top'],
  ['https://shop.example/#&CustomerProfileLocationHash=%23%2Freset%3Ftoken%3Dabc', 'https://shop.example/#&CustomerProfileLocationHash='],
  ['https://shop.example/account/reset-password/abc?step=2', 'https://shop.example/account/reset-password/?step=2'],
  ['https://shop.example/?utm_campaign=secret-santa&back=%2Freset-password%2Fabc', 'https://shop.example/?utm_campaign=secret-santa&back='],
  ['https://shop.example/shop?category=Red&product-id=5', 'https://shop.example/shop?category=Red&product-id=5'],
])('%s is reported as %s', (address, reported) => {
  expect(addressWithoutSecrets(address)).toBe(reported);
});
