import { expect, test } from '../rig.ts';

test('a site without a page for the sign-in takes a new password, and opens its panel for it', async ({ page, shop }) => {
  await page.goto(shop.cornerShop);
  await page.getByRole('button', { name: 'Customer Profile' }).click();
  const account = page.frameLocator('#orvalia-customer-profile-iframe');
  await account.getByRole('button', { name: 'Continue with Email' }).click();
  await account.getByLabel('login-email', { exact: true }).fill('shopper@example.com');
  await account.getByRole('button', { name: /^(Next|Login)$/ }).click();
  await account.getByRole('button', { name: 'Forgot Password?' }).click();
  await expect(account.getByText('We sent you an email')).toBeVisible();

  const link = /http\S+/.exec((await shop.api.messages()).join())![0];
  expect(link).toContain(shop.cornerShop);
  await page.goto(link);
  await page.getByLabel('New Password *', { exact: true }).fill('barolo88');
  await page.getByLabel('Confirm New Password *').fill('barolo88');
  await page.getByRole('button', { name: 'Reset my Password' }).click();
  await page.getByRole('link', { name: 'Login' }).click();
  await account.getByRole('button', { name: 'Continue with Email' }).click();
  await account.getByLabel('login-email', { exact: true }).fill('shopper@example.com');
  await page.keyboard.press('Enter');
  await account.getByLabel('login-password', { exact: true }).fill('barolo88');
  await page.keyboard.press('Enter');
  await expect(account.getByLabel('profile-logged-in-email')).toHaveText('shopper@example.com');
});
