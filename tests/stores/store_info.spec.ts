import { expect, test } from '../rig.ts';

for (const width of [1280, 390]) {
  test(`one line tells where a store is, when it is open and how to reach it, at ${width} px`, async ({ page, shop }) => {
    await page.setViewportSize({ width, height: 844 });
    await page.goto(`${shop.merchant}/directions`);
    const store = page.frameLocator('#orvalia-store-info-iframe');
    await expect(store.getByText('418 Amsterdam Ave New York NY 10024')).toBeVisible();
    await expect(store.getByRole('link', { name: /Store Phone Number/ })).toHaveAttribute('href', /^tel:/);
    // The site's frame grows with it: the last line is on the merchant's page.
    // While it grows, a line that was in sight moves down.
    const lastLine = store.getByRole('row', { name: /Sat/ }).last();
    await expect(async () => {
      await lastLine.scrollIntoViewIfNeeded();
      await expect(lastLine).toBeInViewport({ timeout: 1000 });
    }).toPass({ timeout: 15_000 });
    expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBeLessThanOrEqual(width);
  });
}

test('shows the store that the page asks for, whichever the site is about, and the page hears of a click', async ({ page, shop }) => {
  await shop.open(
    `<div id="info" style="height: 700px"></div>${shop.embed({
      onReady: `
      window.heard = [];
      window.info = new orvaliaWidget.StoreInfo('info', { merchant_id: 102 });
      info.onPhoneClicked(number => heard.push(number));
      info.onMapClicked(address => heard.push(address));`,
    })}`,
  );
  const store = page.frameLocator('#orvalia-store-info-iframe');
  const address = store.getByRole('note', { name: /Store Address/ });
  await expect(address).toHaveText(/Brooklyn/);
  await address.click();
  await page.evaluate('info.setMerchant({ id: 103 })');
  await expect(address).toHaveText(/Hoboken/);
  await store.getByRole('link', { name: /Store Phone Number/ }).evaluate(link => {
    link.addEventListener('click', event => event.preventDefault());
    (link as HTMLElement).click();
  });
  await expect.poll(() => page.evaluate('heard')).toEqual([expect.stringContaining('Brooklyn'), expect.stringMatching(/^\d{10,11}$/)]);
});
