import { type Page } from '@playwright/test';
import { expect, test, type Shop } from '../rig.ts';
import { openSection, signInByEmail } from './site.ts';

/** The server forgets who is signed in; the page doesn't know. */
async function endSession(page: Page, shop: Shop): Promise<void> {
  const answer = await page.request.post(`${shop.apiHost}/api/v1/users/customer/logout.json`, { form: { api_key: shop.api.key } });
  expect(await answer.json()).toMatchObject({ result: 0 });
}

async function signInAgain(page: Page): Promise<void> {
  const dialog = page.getByRole('dialog', { name: 'You have been signed out' });
  await dialog.getByRole('button', { name: 'Continue with Email' }).click();
  await signInByEmail(page, 'shopper@example.com');
  await expect(dialog).toHaveCount(0);
}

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
