/** Somebody who buys and signs in where the shop opens both in panels. */
import { type FrameLocator, type Page } from '@playwright/test';
import { Shopper } from '../checkout/shopper.ts';
import { expect, type Shop } from '../rig.ts';

export const panelOf = (page: Page) => page.frameLocator('#orvalia-cart-iframe');
export const cartIcon = (page: Page) => page.getByRole('button', { name: 'Shopping Cart' });

export async function visitWithBottles(page: Page, shop: Shop): Promise<void> {
  await page.goto(shop.cornerShop);
  await new Shopper(page, shop).addBottles();
}

/** From the keyboard: the way in, then one field after the other. */
export async function signInAsked(page: Page, email: string, ...more: string[]): Promise<void> {
  const account = page.frameLocator('#orvalia-customer-profile-iframe');
  const byEmail = account.getByRole('button', { name: 'login-with-password' });
  // Panels load before they open, and the keyboard goes to the one that has opened last.
  await expect(byEmail).toBeInViewport();
  await byEmail.press('Enter');
  await expect(account.getByLabel('login-email', { exact: true })).toBeFocused();
  await page.keyboard.type(email);
  await page.keyboard.press('Enter');
  const isNew = more.length > 1;
  await expect(account.getByLabel(isNew ? 'Full name' : 'login-password', { exact: true })).toBeFocused();
  for (const [index, text] of more.entries()) {
    if (index === 1) await account.getByLabel('Password', { exact: true }).focus();
    else if (index) await page.keyboard.press('Tab');
    await page.keyboard.type(text);
  }
  await page.keyboard.press('Enter');
}

/** On the payment screen. A small delivery costs extra, and the question about that comes with the first total. */
export async function chooseOrderType(panel: FrameLocator, type: 'pick_up' | 'delivery' | 'shipping'): Promise<void> {
  await panel.getByRole('button', { name: /^Pay .* delivery fee/ }).click();
  if (type !== 'delivery') await panel.getByRole('button', { name: `Select order type ${type}` }).click();
}
