import { test } from '../rig.ts';
for (const width of [1280, 390]) for (const path of ['directions', 'stockists', 'who-has-it'])
  test(`${path} ${width}`, async ({ page, shop }) => {
    page.on('console', m => ['error', 'warning'].includes(m.type()) && console.log(path, m.text().slice(0, 300)));
    page.on('pageerror', e => console.log(path, 'PAGEERROR', String(e).slice(0, 300)));
    await page.setViewportSize({ width, height: 844 });
    await page.goto(`${shop.merchant}/${path}`);
    await page.waitForTimeout(6000);
    await page.screenshot({ path: `/tmp/look/${path}-${width}.png`, fullPage: true });
  });
