/** A whole shop from one line: a shopper finds, filters, reads, buys and comes back by a link. */
import { expect, test } from '../rig.ts';

for (const viewport of [
  { width: 1280, height: 800 },
  { width: 390, height: 844 },
]) {
  test.describe(`at ${viewport.width} px`, () => {
    test.use({ viewport });

    test('finds a bottle, buys it and comes back by its address', async ({ page, shop }) => {
      const shown = page.frameLocator('#orvalia-store-front-iframe');
      const card = (name: string) => shown.locator('ov-product-item').filter({ hasText: name });
      await page.goto(shop.oneLineShop);
      await shown.getByRole('searchbox').fill('valdoria');
      await shown.getByRole('searchbox').press('Enter');
      await expect(page).toHaveURL(/\?ov-query=valdoria$/);
      await card('Barolo').getByRole('link').first().click();
      await expect(shown.getByRole('heading', { level: 1 })).toHaveText('Cantina Valdoria Barolo');
      await expect(page).toHaveURL(/\?product-id=1004/);
      await expect(page).toHaveTitle('Cantina Valdoria Barolo');
      await shown.getByRole('button', { name: 'add-to-cart-cta' }).first().click();
      await expect(page.locator('#orvalia-cart-button')).toContainText('1');

      await page.reload();
      await expect(shown.getByRole('heading', { level: 1 })).toHaveText('Cantina Valdoria Barolo');
      await page.goBack();
      await expect(card('Barolo')).toBeVisible();
      await page.goBack();
      await expect(shown.getByRole('heading', { name: 'What are you in the mood for?' })).toBeVisible();
      await page.goForward();
      await expect(card('Barolo')).toBeVisible();
    });
  });
}
