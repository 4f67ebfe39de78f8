/** Who has a bottle nearby: on a map, in a list, and what the shopper may buy there. */
import { type FrameLocator, type Page } from '@playwright/test';
import { expect, test, type Shop } from '../rig.ts';

const LOCATOR = '#orvalia-store-locator-iframe';

async function openStores(page: Page, path: string): Promise<FrameLocator> {
  await page.goto(path);
  await page.locator(LOCATOR).scrollIntoViewIfNeeded();
  return page.frameLocator(LOCATOR);
}

const cartOf = (page: Page) =>
  page.evaluate(() =>
    orvaliaWidget.cartManager!
      .getCart()
      .getProductsList()
      .map(({ option }) => option!.merchant_id),
  );

for (const width of [1280, 390]) {
  test(`a shopper finds the stores of a place from the keyboard, at ${width} px`, async ({ page, shop }) => {
    await page.setViewportSize({ width, height: 844 });
    const stores = await openStores(page, `${shop.merchant}/stockists`);
    if (width < 800) await stores.getByRole('button', { name: 'Search store or address...' }).press('Enter');
    else await stores.getByRole('button', { name: /scroller|list/i }).press('Enter');
    await expect(stores.getByText('The Quiet Tap')).toBeVisible();
    await expect(stores.getByText('Slope Street Spirits')).toBeVisible();
  });
}
