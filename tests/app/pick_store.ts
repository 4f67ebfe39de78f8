import { type Page } from '@playwright/test';
import { signInOnPage } from '../account/site.ts';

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

/** A customer with one bottle in the cart. */
export async function comeForBottle(page: Page): Promise<void> {
  await pickStore(page, /Upper West Side/);
  await page.getByRole('button', { name: 'Yes', exact: true }).click();
  await signInOnPage(page);
  await page.getByRole('button', { name: 'Red', exact: true }).click();
  const bottle = page.locator('ov-products-screen ov-product-item').filter({ hasText: 'Rocca Serrani' });
  await bottle.getByRole('button', { name: 'Add to Cart' }).click();
}

/** Opens one of the menu's screens. */
export async function openFromMenu(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name: 'side-menu-button' }).click();
  await page.locator('ov-side-menu').getByText(name, { exact: true }).click();
}
