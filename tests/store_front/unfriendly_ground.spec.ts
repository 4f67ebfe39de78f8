/** A whole shop where things go wrong: styles of strangers, a server in trouble, two tabs, somebody else at the same screen. */
import { type Locator, type Page } from '@playwright/test';
import { expect, test } from '../rig.ts';

const inline = (page: Page) => page.locator('#orvalia-store-front');
const framed = (page: Page) => page.frameLocator('#orvalia-store-front-iframe');

/** The styles that themes of site builders have. */
const FOREIGN_STYLES = `
  * { box-sizing: content-box; }
  a { color: red; text-decoration: underline; display: block; }
  button, input, select { all: revert; background: lime; border-radius: 40px; padding: 20px 60px; text-transform: uppercase; width: 100%; }
  h1, h2, h3 { font-size: 80px; text-align: center; margin: 60px; }
  ul, li, nav { list-style: square; margin: 30px; float: left; }
  img, svg { width: 100% !important; max-width: 100%; height: auto; }
  dialog { position: static; }
  footer { display: none; }`;

test('a foreign style sheet leaves the shop in the page usable', async ({ page, shop }) => {
  await page.goto(`${shop.oneLineShop}/inline?category=wine`);
  await page.addStyleTag({ content: FOREIGN_STYLES });
  const shown = inline(page);
  const card = shown.locator('ov-product-item').first();
  await expect(card).toBeVisible();
  await expect(shown.locator('.ov-sketch')).toHaveCount(0);
  const widthOf = async (part: Locator) => (await part.boundingBox())?.width ?? Infinity;
  const width = await widthOf(shown);
  for (const part of [shown.getByRole('searchbox'), shown.getByLabel('Sort By'), card]) await expect.poll(() => widthOf(part)).toBeLessThan(width * 0.6);
  await expect(shown.getByRole('button', { name: 'Gifts' })).toBeInViewport();
  await expect(shown.getByRole('link', { name: 'Privacy Policy' })).toBeVisible();
});

test("with Windows' high contrast the buttons at the edge can be seen", async ({ page, shop }) => {
  await page.emulateMedia({ forcedColors: 'active' });
  await page.goto(shop.oneLineShop);
  const colorOf = (part: Locator, pseudo = '') => part.evaluate((element, pseudo) => getComputedStyle(element, pseudo).backgroundColor, pseudo);
  const [cart, chat] = [page.locator('#orvalia-cart-button'), page.locator('.orvalia-chat-button')];
  await expect(cart).toBeVisible();
  expect(await colorOf(page.locator('#orvalia-cart-button-icon'))).not.toBe(await colorOf(cart));
  await expect(chat).toBeVisible();
  expect(await colorOf(chat, '::before')).not.toBe(await colorOf(chat));
});

for (const [place, path, find] of [
  ['in a frame', '/', framed],
  ['in the page itself', '/inline', inline],
] as const) {
  test(`${place}, answers that come late or fail once keep nobody from the products, and a lasting failure can be mended`, async ({ page, shop }) => {
    await shop.api.rule({ path: 'api/v1', delay_ms: 800 });
    await shop.api.rule({ path: 'products/search.json', status: 500, times: 1 });
    const shown = find(page);
    await page.goto(`${shop.oneLineShop}${path}?category=wine`);
    await expect(shown.locator('ov-product-item')).toHaveCount(18);

    await shop.api.clearRules();
    await shop.api.rule({ path: 'products/search.json', status: 500 });
    await shown.getByRole('button', { name: 'Next', exact: true }).click();
    await expect(shown.getByText('The products could not be loaded.')).toBeVisible();
    await shop.api.clearRules();
    await shown.getByRole('button', { name: 'Try again' }).click();
    await expect(shown.getByText('No more products')).toBeVisible();
  });
}

test('what goes into the cart in one tab is in the cart of the other', async ({ page, shop }) => {
  const other = await page.context().newPage();
  await Promise.all([page.goto(`${shop.oneLineShop}?category=wine`), other.goto(`${shop.oneLineShop}/inline?category=wine`)]);
  await inline(other).getByRole('button', { name: 'Add to Cart Fogline Ridge' }).waitFor();
  await page.bringToFront();
  await framed(page).getByRole('button', { name: 'Add to Cart Rocca Serrani' }).click();
  await expect.poll(async () => (await shop.api.requests('cart/customer')).filter(({ method }) => method === 'POST').length).toBeGreaterThan(0);
  await other.bringToFront();
  await other.locator('#orvalia-cart-button').click();
  await expect(other.frameLocator('#orvalia-cart-iframe').getByText('Rocca Serrani')).toBeVisible();
});
