import { type Page } from '@playwright/test';

/** Leads a shopper who only wants to get on in a chain's app: from the welcome to the store's home. */
export async function pickStore(page: Page, name: RegExp): Promise<void> {
  await page.getByRole('button', { name: 'Choose my store' }).click();
  await page.getByRole('button', { name: 'Skip - show me all the stores' }).click();
  await selectStore(page, name);
}

/** Chooses a store from the list, by way of its card. */
export async function selectStore(page: Page, name: RegExp): Promise<void> {
  await page.locator('ov-merchant-list-item').getByRole('button', { name }).click();
  await page
    .locator('ov-merchant-card-full')
    .filter({ hasText: name })
    .getByRole('button', { name: /^Select Store/ })
    .click();
}
