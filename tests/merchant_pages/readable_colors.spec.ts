import { type Page } from '@playwright/test';
import { expect, test } from '../rig.ts';

/** The contrast between what stands in each place and its ground. An icon is drawn in its own ground's colour. */
function contrastOf(page: Page, places: Record<string, string>): Promise<Record<string, number>> {
  return page.evaluate(places => {
    const canvas = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
    const paint = (color: string) => {
      canvas.fillStyle = color;
      canvas.fillRect(0, 0, 1, 1);
      return [...canvas.getImageData(0, 0, 1, 1).data.slice(0, 3)];
    };
    const luminance = (color: number[]) => {
      const [red, green, blue] = color.map(part => (part / 255 <= 0.04 ? part / 255 / 12.92 : ((part / 255 + 0.055) / 1.055) ** 2.4));
      return 0.2126 * red! + 0.7152 * green! + 0.0722 * blue!;
    };
    const contrast = (selector: string) => {
      const element = document.querySelector(selector)!;
      const { backgroundColor, color, maskImage } = getComputedStyle(element);
      const isIcon = maskImage.includes('url');
      paint('white');
      const grounds: string[] = [];
      for (let part = isIcon ? element.parentElement : element; part; part = part.parentElement) grounds.unshift(getComputedStyle(part).backgroundColor);
      const ground = luminance(grounds.map(paint).at(-1)!);
      const text = luminance(paint(isIcon ? backgroundColor : color));
      return (Math.max(ground, text) + 0.05) / (Math.min(ground, text) + 0.05);
    };
    return Object.fromEntries(Object.entries(places).map(([name, selector]) => [name, contrast(selector)]));
  }, places);
}

for (const [color, ground] of [
  ['#ffd54a', 'white'],
  ['#dc5d51', 'white'],
  ['#6d1f2f', '#161412'],
] as const) {
  test(`what stands in or on the merchant's ${color} can be read on a page in ${ground}`, async ({ page, shop }) => {
    await page.route(`${shop.apiHost}/**`, async route => {
      const response = await route.fetch();
      await route.fulfill({ response, body: (await response.text()).replaceAll('#6d1f2f', color) });
    });
    await page.goto(`${shop.oneLineShop}/inline`);
    await page.addStyleTag({ content: `body { background: ${ground}; color: ${ground === 'white' ? '#222' : '#eee'} }` });
    const title = page.locator('.ov-theme:not(.ov-sketch) h2.ov-container-title').first();
    await expect(title).toBeVisible();
    await page.evaluate(`new orvaliaWidget.MultiStorePickerCurrentStoreWidget(document.body, 101)`);
    await expect(page.locator('.shopping-from-name')).toBeVisible();
    const contrasts = await contrastOf(page, {
      'the cart button': '#orvalia-cart-button-icon',
      'the store': '.shopping-from-name',
      'its button': '.shopping-from-change-store',
      "a shelf's title": 'h2.ov-container-title',
    });
    for (const [place, contrast] of Object.entries(contrasts)) expect(contrast, place).toBeGreaterThan(4.5);
  });
}

for (const [what, colored, markup] of [
  ["the header's text", 'header', ''],
  ['its links, where only these are coloured', 'header a', '<a href="/">Wine</a>'],
  ['its links in a closed menu', 'header a', '<nav hidden><a href="/">Wine</a></nav>'],
] as const) {
  test(`cart and account have the colour of ${what}, also when it changes, and the merchant's own wins`, async ({ page, shop }) => {
    const icon = (name: string, id: string) => `new orvaliaWidget.${name}(document.getElementById('${id}'), { webId: 'demo', currentMerchantId: 101 });`;
    await shop.open(`
      <style>
        header { position: fixed; background: black }
        ${colored} { color: white; transition: color 50ms }
        header a:hover { color: rgb(255, 0, 0) }
        header.is-over-text { background: white }
        ${colored.replace('header', 'header.is-over-text')} { color: rgb(30, 30, 30) }
        header .button { background: white; color: black }
      </style>
      <header>${markup}<span id="account"></span><span id="cart"></span><a class="button" href="/order">Order</a></header>
      <script src="${shop.widgetHost}/orvalia-elements.js"></script>
      ${shop.embed({ onReady: icon('CustomerProfileIcon', 'account') + icon('ShoppingCartIcon', 'cart') })}`);
    const colors = () => page.locator('header svg').evaluateAll(icons => icons.map(icon => getComputedStyle(icon).stroke));
    await expect.poll(colors).toEqual(['rgb(255, 255, 255)', 'rgb(255, 255, 255)']);
    if (markup.startsWith('<a')) {
      // The pointer on a link colours that alone.
      const isRed = page.evaluate(() => new Promise(resolve => document.addEventListener('transitionend', () => setTimeout(resolve))));
      await page.getByRole('link', { name: 'Wine' }).hover();
      await isRed;
      expect(await colors()).toEqual(['rgb(255, 255, 255)', 'rgb(255, 255, 255)']);
      await page.mouse.move(600, 600);
    }
    await page.evaluate(() => document.querySelector('header')!.classList.add('is-over-text'));
    await expect.poll(colors).toEqual(['rgb(30, 30, 30)', 'rgb(30, 30, 30)']);
    await page.addStyleTag({ content: 'header .ov-shopping-cart-dropdown-container { color: rgb(200, 0, 0) }' });
    await expect.poll(colors).toEqual(['rgb(30, 30, 30)', 'rgb(200, 0, 0)']);
  });
}

test('a page that turns dark while it is used, or whose sheet comes late, can be read, also in frames', async ({ page, shop }) => {
  const deploy = (name: string) => `new orvaliaWidget.${name}(document.getElementById('${name}'), { webId: 'demo' }).deploy();`;
  await shop.open(`
    <style>* { transition: none !important }</style>
    <div id="GiftCards"></div><div id="Events"></div>
    <script src="${shop.widgetHost}/orvalia-elements.js"></script>
    ${shop.embed({ onReady: deploy('GiftCards') + deploy('Events') })}`);
  const store = page.getByLabel('Choose Store');
  const card = page.frameLocator('#orvalia-gift-cards-iframe').getByText('Good in every store and online.');
  await expect(store).toHaveCSS('background-color', 'rgb(255, 255, 255)');
  await expect(card).toBeVisible();
  const sheet = await page.addStyleTag({ content: 'body { background: #141414; color: #eee }' });
  await expect(store).toHaveCSS('background-color', 'rgb(42, 39, 37)');
  await expect(card).toHaveCSS('color', 'rgb(238, 238, 238)');
  await sheet.evaluate((element: Element) => element.remove());
  await expect(store).toHaveCSS('background-color', 'rgb(255, 255, 255)');
  await expect(card).toHaveCSS('color', 'rgb(0, 0, 0)');
});
