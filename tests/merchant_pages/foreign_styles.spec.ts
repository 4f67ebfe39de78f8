import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import type { Page } from '@playwright/test';
import { expect, test, type Shop } from '../rig.ts';

const { resolve } = createRequire(import.meta.url);
const SHEETS = { Milligram: 'milligram/dist/milligram.css', Pico: '@picocss/pico/css/pico.css' };

/** A page with a size to choose, a day to pick and a question, the product handed over by the merchant's own script. */
async function openPage(shop: Shop, { styles = '', script = '' }): Promise<void> {
  await shop.open(`
    <style>${styles}</style>
    <script src="${shop.widgetHost}/orvalia-elements.js"></script>
    ${shop.embed({ onReady: 'showOptions()' })}
    <ov-elements.product merchant-id="101" product-id="1001"></ov-elements.product>
    <ov-elements.product-options-container></ov-elements.product-options-container>
    <ov-elements.time-scheduler></ov-elements.time-scheduler>
    <ov-elements.common-modal></ov-elements.common-modal>
    <div class="animated" id="merchants-iframe-container">The merchant's own</div>
    <script>
      const element = key => document.querySelector(CSS.escape('ov-elements.' + key));
      async function showOptions() {
        const data = { ids: ['1001'], merchant_ids: [101], new_style: true };
        const answer = await orvaliaWidget.utils.remote_function.call('SDK_doJSON', { method: 'GET', url: 'products/search.json', data });
        const [product] = answer.data.products;
        const options = product.merchants[0].product_options;
        Object.assign(element('product-options-container'), { product, options, selectedOption: options[0] });
      }
      ${script}
    </script>`);
}

const styleOf = (page: Page, selector: string, ...properties: string[]) =>
  page
    .locator(selector)
    .first()
    .evaluate((element, names) => names.map(name => getComputedStyle(element).getPropertyValue(name)), properties);

for (const [name, file] of Object.entries(SHEETS)) {
  test(`our controls keep their shape under ${name}`, async ({ page, shop }) => {
    const styles = await readFile(resolve(file), 'utf8');
    await openPage(shop, { styles });
    const tab = page.getByRole('button', { name: /^Product Option 0/ });
    await expect(tab).toBeVisible();
    // Behind our own sheets a foreign one weighs more.
    await page.addStyleTag({ content: styles });
    expect(await tab.evaluate(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight)).toBeLessThanOrEqual(0);
    expect(await styleOf(page, '.ov-option-tab', 'text-transform')).toEqual(['none']);

    for (const field of ['input[type=time]', '.mat-datepicker-input']) {
      expect(await styleOf(page, field, 'background-image', 'padding-right', 'border-top-width'), field).toEqual(['none', '0px', '0px']);
    }
    const done = page.getByRole('button', { name: 'Done' });
    const { width } = (await done.boundingBox())!;
    expect(width).toBeLessThan(160);
    expect(await styleOf(page, '.mat-mdc-icon-button', 'padding', 'border-radius')).toEqual(['8px', '9999px']);

    await page.evaluate(`element('common-modal').data = { title: 'Sure?', closeButtonText: 'No', continueButtonText: 'Yes' }`);
    const no = page.getByRole('button', { name: 'No', exact: true });
    const yes = page.getByRole('button', { name: 'Yes' });
    for (const focused of [no, yes]) {
      await focused.focus();
      await expect(no).toHaveCSS('background-color', 'rgba(0, 0, 0, 0)');
      await expect(yes).toHaveCSS('color', /^oklch\(1 0 /);
    }
  });
}

test('a sheet that hides lists and ticks hides none of ours, and no field is wider than a phone', async ({ page, shop }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  const styles = await readFile(resolve('materialize-css/dist/css/materialize.css'), 'utf8');
  await page.goto(`${shop.merchant}/events`);
  const store = page.getByLabel('Choose Store');
  await expect(store).toBeVisible();
  await page.addStyleTag({ content: styles });
  await expect(store).toBeVisible();
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(390);
  await page.goto(`${shop.merchant}/plan-your-party`);
  const tick = page.getByRole('checkbox').first();
  await expect(tick).toBeVisible();
  await page.addStyleTag({ content: styles });
  await expect(tick).toHaveCSS('opacity', '1');
  await tick.check();
});

test('a sheet that hides empty boxes leaves our icons, messages, the edges of our fields, and what loads when its place is in sight', async ({
  page,
  shop,
}) => {
  await shop.open(
    `
    <style>div:empty { display: none }</style>
    <div id="page"></div>
    <script src="${shop.widgetHost}/orvalia-elements.js"></script>
    ${shop.embed({ onReady: `new orvaliaWidget.ProductPage(document.getElementById('page'), { webId: 'demo' }).deploy()` })}
    <ov-elements.reset-password-page token="1" user_type="customer"></ov-elements.reset-password-page>`,
    '/?product-id=1001',
  );
  await expect(page.locator('#orvalia-cart-button-icon')).toBeVisible();
  await expect(page.locator('.mdc-notched-outline__leading').first()).toBeVisible();
  await page.getByRole('button', { name: 'Add to Favorites' }).first().click();
  await expect(page.getByText('Please sign in to keep lists.')).toBeVisible();
  await page.locator('.ov-page-end').scrollIntoViewIfNeeded({ timeout: 15_000 });
  await expect(page.getByText('You may also like')).toBeVisible();
});

test("a site's rules for its own sections, headers and menus don't reach ours", async ({ page, shop }) => {
  const styles = 'section, header, footer, nav, aside, article, form { margin: 2rem 0; padding: 5rem 0; min-height: 100vh; text-align: center }';
  for (const address of [`${shop.merchant}/product?product-id=1001`, `${shop.merchant}/shop`, `${shop.oneLineShop}/inline`]) {
    await page.goto(address);
    await expect(page.locator('.ov-theme :is(.ov-properties, .ov-product-wrapper)').first()).toBeVisible();
    // In one step, because the page goes on drawing.
    const { before, after } = await page.evaluate(styles => {
      const elements = [...document.querySelectorAll('.ov-theme :is(section, header, footer, nav, aside, article, form):not([data-ov-designed])')];
      const places = () =>
        elements.map(element => {
          const { margin, padding, minHeight, textAlign } = getComputedStyle(element);
          // One of the site's own may stand around it.
          const isCentred = textAlign === 'center' && getComputedStyle(element.parentElement!).textAlign !== 'center';
          return { name: element.className, margin, padding, minHeight, isCentred };
        });
      const before = places();
      document.head.append(Object.assign(document.createElement('style'), { textContent: styles }));
      return { before, after: places() };
    }, styles);
    expect(before.length, address).toBeGreaterThan(0);
    expect(after, address).toEqual(before);
  }
});

test("leaves the merchant's own elements alone", async ({ page, shop }) => {
  await openPage(shop, { styles: '#merchants-iframe-container { width: 50px }' });
  await expect(page.locator('.ov-product-wrapper')).toBeVisible();
  await page.evaluate('orvaliaWidget.utils.color_scheme.update({ ov_yellow: "teal" })');
  expect(await styleOf(page, '#merchants-iframe-container', 'width', 'animation-duration')).toEqual(['50px', '0s']);
  await expect(page.locator('footer')).toBeHidden();
  const badge = '<style>div { display: inline-block }</style>New <div class="dot"></div> in';
  await page.evaluate(`document.querySelector('.ov-theme').append(Object.assign(document.createElement('ov-elements.product-badges'), {
    productOption: { product_badges: [{ badge_html: '${badge}' }] },
  }))`);
  await expect(page.locator('.dot')).toHaveCSS('display', 'inline-block');
});

test('keeps the order of prices on a right-to-left page', async ({ page, shop }) => {
  await openPage(shop, { script: `document.documentElement.dir = 'rtl'` });
  const range = page.locator('[data-hook=product-price-range]').first();
  await expect(range).toHaveText(/\$28\.99 - \$62\.00/);
  const [lowest, highest] = await range.evaluate(element => {
    const text = [...element.childNodes].find(node => node.textContent?.includes('$'))!;
    const leftOf = (price: string) => {
      const place = document.createRange();
      const start = text.textContent!.indexOf(price);
      place.setStart(text, start);
      place.setEnd(text, start + price.length);
      return place.getBoundingClientRect().left;
    };
    return [leftOf('$28.99'), leftOf('$62.00')];
  });
  expect(lowest).toBeLessThan(highest);
});
