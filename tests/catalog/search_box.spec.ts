import { expect, test } from '../rig.ts';

test('an answer shows only under the text that asked for it, also on a page that styles everything', async ({ page, shop }) => {
  // Firefox doesn't tell that the focus went away with the button that had it.
  await page.addInitScript(() => {
    const { remove } = Element.prototype;
    let isRemoving = false;
    Element.prototype.remove = function () {
      isRemoving = true;
      remove.call(this);
      isRemoving = false;
    };
    window.addEventListener('focusout', event => isRemoving && event.stopImmediatePropagation(), true);
  });
  await shop.api.rule({ path: 'search_preview', delay_ms: 1500, times: 1 });
  await shop.open(`
    <style>* { float: left } a, input, button, ul, li, p, span { display: inline-block; margin: 9px; font: 30px cursive; text-transform: uppercase }</style>
    <script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed()}
    <ov-elements.search-box merchant-id="101" shop-page="/cellar/"></ov-elements.search-box>`);
  const field = page.getByRole('searchbox');
  await field.fill('juniper');
  await expect.poll(() => shop.api.requests('search_preview')).toHaveLength(1);
  await field.fill('ransom');
  const brand = page.getByRole('link', { name: 'Search for Ransom Hollow brand' });
  await expect(brand).toHaveAttribute('href', '/cellar/?brand=Ransom%20Hollow');
  await page.waitForTimeout(1700); // the first answer has arrived
  await expect(page.getByRole('link', { name: /Juniper/ })).toHaveCount(0);

  await field.press('Escape');
  await expect(field).toHaveValue('');
  await expect(brand).toHaveCount(0);

  await shop.api.rule({ path: 'search_preview', status: 500 });
  await field.fill('gin');
  await expect(page.getByText('The suggestions could not be loaded.')).toBeVisible();
  await shop.api.clearRules();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('link', { name: /Wildmeadow Botanical Gin/ })).toBeVisible();
  await page.mouse.click(900, 700);
  await expect(page.getByRole('link', { name: /Gin/ })).toHaveCount(0);
});
