import { readFile } from 'node:fs/promises';
import { expect, test } from '../rig.ts';

test("sells on a page whose policy allows no more than the README says, in the shop's own look", async ({ page, shop }) => {
  const readme = await readFile(new URL('../../README.md', import.meta.url), 'utf8');
  const policy = /```\n(script-src .+?)```/s
    .exec(readme)![1]!
    .replaceAll('nonce-…', 'nonce-abc')
    .replaceAll('https://YOUR-API-HOST', shop.apiHost)
    .replaceAll('https://YOUR-WIDGET-HOST', shop.widgetHost)
    .replaceAll('\n', ' ');
  const refused: string[] = [];
  page.on('console', message => /Content Security Policy/.test(message.text()) && refused.push(message.text()));
  const deploy = `addEventListener('OV_orvaliaWidgetReady', () => {
    new orvaliaWidget.ShoppingCartIcon(document.getElementById('cart'), { webId: 'demo', currentMerchantId: 101 });
    new orvaliaWidget.ProductPage(document.getElementById('page'), { webId: 'demo' }).deploy();
  }, { once: true });`;
  const markup = `<script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed()}<div id="cart"></div><div id="page"></div><script>${deploy}</script>`;
  await page.route(`${shop.merchant}/shop/product/1003`, route =>
    route.fulfill({
      contentType: 'text/html; charset=utf-8',
      headers: { 'content-security-policy': policy },
      body: `<!doctype html><title>Shop</title><body>${markup.replaceAll('<script', '<script nonce="abc"')}`,
    }),
  );
  await page.goto(`${shop.merchant}/shop/product/1003`);
  const add = page.getByRole('button', { name: /^Add(ed)? To Cart$/ });
  await add.click();
  await expect(page.getByRole('button', { name: /You have 1 items in your cart/ })).toBeVisible();
  // The colour comes from the component's own style sheet.
  await expect(add).not.toHaveCSS('background-color', 'rgb(239, 239, 239)');
  expect(refused).toEqual([]);
});
