import { expect, test } from '../rig.ts';
import { endSession, openSection, signInAgain, signInByEmail } from './site.ts';

test('a session that ran out is renewed on the spot, and the page goes on where the shopper was', async ({ page, shop }) => {
  await page.goto(`${shop.merchant}/profile`);
  await page.getByRole('button', { name: 'Continue with Email' }).click();
  await signInByEmail(page, 'shopper@example.com');
  await openSection(page, 'my_details');
  await endSession(page, shop);
  await page.getByLabel('Name *').fill('Ada Chardonnay');
  await page.getByRole('button', { name: 'Save Changes' }).click();
  await signInAgain(page);
  await expect(page.getByText('Changes updated')).toBeVisible();
  await expect(page.getByText('Logged in as Ada Chardonnay')).toBeVisible();

  await endSession(page, shop);
  await page.locator('[data-hook=menu-item-order_history]').click();
  await signInAgain(page);
  await expect(page.locator('[data-hook=order-card-container]').first()).toBeVisible();

  // A broken server signs nobody out.
  await shop.api.rule({ path: 'order_history', status: 500 });
  await page.getByRole('searchbox', { name: 'Search orders by number' }).fill('7001');
  await expect(page.getByRole('alert')).toContainText('There was an error loading your orders');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await shop.api.clearRules();

  await endSession(page, shop);
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Not now' }).click();
  await expect(page.getByText('Logged in as')).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Continue with Email' })).toBeVisible();
});

test('somebody else who signs in over an open page sees nothing of the one before', async ({ page, shop }) => {
  await page.goto(`${shop.merchant}/profile`);
  await page.getByRole('button', { name: 'Continue with Email' }).click();
  await signInByEmail(page, 'shopper@example.com');
  await openSection(page, 'addresses');
  await page.getByRole('button', { name: 'Edit Home' }).click();
  await page.getByLabel('APT/Suite').fill('77Z');
  await endSession(page, shop);
  await page.getByRole('button', { name: 'Update Address' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Continue with Email' }).click();
  await signInByEmail(page, 'new@example.com');
  await expect(page.getByText('Logged in as Bruno Keller')).toBeVisible();
  await expect(page.getByText('You have no saved addresses yet')).toBeVisible();
  await expect(page.getByLabel('APT/Suite')).toHaveCount(0);
});
