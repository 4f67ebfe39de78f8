import { type FrameLocator, type Page } from '@playwright/test';
import { delayCode } from '../late_code.ts';
import { expect, test, type Shop } from '../rig.ts';

async function openClubs(page: Page, shop: Shop): Promise<FrameLocator> {
  await page.setViewportSize({ width: 390, height: 844 });
  await shop.open(`<div id="clubs"></div>
    <script>orvaliaWidgetLoaderConfig = { currentMerchantId: 101 };</script>
    <script src="${shop.widgetHost}/orvalia-elements.js"></script>
    ${shop.embed()}
    <script>new orvaliaWidget.MainWineClub(document.getElementById('clubs'), { webId: 'ninth-and-fern', currentMerchantId: 101 }).deploy();</script>`);
  const clubs = page.frameLocator('#orvalia-wine-club-iframe');
  await expect(clubs.locator('.ov-sketch')).toContainText('The Explorer');
  return clubs;
}

test('framed clubs show while their module is on its way, and nothing moves when that takes over', async ({ page, context, shop }) => {
  const deliverCode = await delayCode(context, shop, ['app/main.js']);
  const clubs = await openClubs(page, shop);
  const parts = ['.ov-clubs-title', '.mdc-tab', '.ov-club-name', '.ov-price', '.ov-subscribe', 'ov-metadata-row span', '.ov-club-description'];
  const places = () => Promise.all(parts.map(part => clubs.locator(part).first().boundingBox()));
  const before = await places();
  deliverCode();
  await expect(clubs.locator('.ov-sketch')).toHaveCount(0);
  expect(await places()).toEqual(before);
  // The module has drawn the answer that was there.
  expect(await shop.api.requests('wine_clubs')).toHaveLength(1);
});

test('a press on framed clubs that are still on their way counts', async ({ page, context, shop }) => {
  const deliverCode = await delayCode(context, shop, ['app/main.js']);
  const clubs = await openClubs(page, shop);
  await clubs.getByRole('button', { name: 'The Cellar' }).click();
  deliverCode();
  await expect(clubs.locator('ov-club-container')).toContainText('The Cellar');
});
