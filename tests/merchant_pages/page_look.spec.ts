import { expect, test } from '../rig.ts';

for (const { webId, font } of [
  { webId: 'hollow-oak', font: '' },
  { webId: 'demo', font: 'Inter, ' },
]) {
  test(`a page in a frame has ${font ? "the configuration's font" : 'the font'} and the bottles' ground of the merchant's page`, async ({ page, shop }) => {
    await shop.open(`
      <style>:root { --ov-product-ground: #e0f0e0 } body { font-family: Georgia, serif }</style>
      <div id="cards"></div>
      <script src="${shop.widgetHost}/orvalia-elements.js"></script>
      ${shop.embed({ onReady: `new orvaliaWidget.GiftCards(document.getElementById('cards'), { webId: '${webId}' }).deploy();` })}`);
    const card = page.frameLocator('#orvalia-gift-cards-iframe').getByText('Good in every store and online.');
    await expect(card).toHaveCSS('font-family', new RegExp(`^${font}Georgia, serif`));
    await expect(card).toHaveCSS('--ov-product-ground', '#e0f0e0');
    // A sheet that comes late.
    await page.addStyleTag({ content: 'html:root { --ov-product-ground: #eee } html body { color: #123; font-family: Arial }' });
    await expect(card).toHaveCSS('font-family', new RegExp(`^${font}Arial`));
    await expect(card).toHaveCSS('--ov-product-ground', '#eee');
  });
}

test('a page that is no merchant gets no more than a colour and a font into the look of a frame', async ({ page, shop }) => {
  const look = ['red; --ov-surface: red', 'Arial', 'url(https://stranger.example/seen)'].join('\n');
  await shop.open(`<iframe name="${look}" src="${shop.widgetHost}/gift_cards.html"></iframe>`);
  const root = page.frameLocator('iframe').locator('html');
  await expect(root.locator('body')).toHaveCSS('font-family', /^Arial/);
  await expect(root).toHaveAttribute('style', '--ov-page-font: Arial;');
});
