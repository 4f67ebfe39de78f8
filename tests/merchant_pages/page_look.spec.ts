import { expect, test } from '../rig.ts';

test("a page in a frame takes font and the bottles' ground from the merchant's page, unless the site's configuration names fonts", async ({ page, shop }) => {
  const deploy = (name: string, webId: string) => `new orvaliaWidget.${name}(document.getElementById('${name}'), { webId: '${webId}' }).deploy();`;
  await shop.open(`
    <style>:root { --ov-product-ground: #e0f0e0 } body { font-family: Georgia, serif }</style>
    <div id="GiftCards"></div>
    ${shop.embed({ onReady: deploy('GiftCards', 'hollow-oak') })}`);
  const card = page.frameLocator('#orvalia-gift-cards-iframe').getByText('Good in every store and online.');
  await expect(card).toHaveCSS('font-family', /^Georgia, serif/);
  await expect(card).toHaveCSS('--ov-product-ground', '#e0f0e0');
  // A sheet that comes late.
  await page.addStyleTag({ content: ':root { --ov-product-ground: #eee } body { color: #123; font-family: Arial }' });
  await expect(card).toHaveCSS('font-family', /^Arial/);
  await expect(card).toHaveCSS('--ov-product-ground', '#eee');

  await page.evaluate(deploy('GiftCards', 'demo'));
  await expect(card).toHaveCSS('font-family', /^Inter, Arial/);
});

test('a page that is no merchant gets no more than a colour and a font into the look of a frame', async ({ page, shop }) => {
  const look = ['red; --ov-surface: red', 'Arial; position: fixed', 'url(https://stranger.example/seen)'].join('\n');
  await shop.open(`<iframe name="${look}" src="${shop.widgetHost}/gift_cards.html"></iframe>`);
  const root = page.frameLocator('iframe').locator('html');
  await expect(root.locator('body')).toHaveCSS('color', 'rgb(31, 31, 31)');
  await root.locator('main > *').first().waitFor({ state: 'attached' });
  expect(await root.getAttribute('style')).toBeFalsy();
});
