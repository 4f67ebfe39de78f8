import { type Page } from '@playwright/test';
import { expect, test } from '../rig.ts';

const title = (page: Page) => page.locator('ov-widget-header h1');

for (const width of [390, 820])
  test.describe(`at ${width} px`, () => {
    test.use({ viewport: { width, height: 844 } });

    test('opens a single store, sells a bottle and goes back', async ({ page, shop }) => {
      await shop.openApp();
      await page.getByRole('button', { name: 'confirm-age-check' }).click();
      await expect(title(page)).toHaveText(/Hearth & Vine/);
      await page.getByRole('button', { name: 'Red', exact: true }).click();
      const bottle = page.locator('ov-products-screen ov-product-item').filter({ hasText: 'Rocca Serrani' });
      await bottle.getByRole('button', { name: 'Add to Cart' }).click();
      await expect(page.getByRole('button', { name: /^Cart, 1/ })).toBeVisible();
      await page.getByRole('button', { name: 'Back' }).click();
      await expect(page.getByText('What are you in the mood for?')).toBeVisible();
    });

    test('opens the store of a chain that the shopper picks, also the next time', async ({ page, shop }) => {
      await shop.openApp({ isChain: true });
      await page.getByRole('button', { name: /Park Slope/ }).click();
      await page.getByRole('button', { name: 'confirm-age-check' }).click();
      await expect(title(page)).toHaveText('Hearth & Vine Park Slope');
      await page.reload();
      await expect(title(page)).toHaveText('Hearth & Vine Park Slope');
    });
  });
