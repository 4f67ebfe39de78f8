/** Everywhere that money is spent: another sum than the one on show is shown first, and what the server has stored is never sent again. */
import { type FrameLocator, type Page } from '@playwright/test';
import { signInByEmail, signInOnPage } from '../account/site.ts';
import { panelOf, signInAsked } from '../cart_panel/panels.ts';
import { expect, test, type Shop } from '../rig.ts';
import { letPass, ORDERS, Shopper } from './shopper.ts';

interface Road {
  /** Where the prices come from. */
  prices: RegExp;
  order: RegExp;
  /** Leads up to the button that buys. */
  open(page: Page, shop: Shop): Promise<{ place: Page | FrameLocator; button: string }>;
  thanks: RegExp;
}

const PRODUCTS = { prices: /get_total/, order: ORDERS };
const ITEMS = { prices: /orders\/preview/, order: /payments\/customers\/orders(\.json)?$/ };
const RECEIVED = /RECEIVED YOUR (ORDER|PAYMENT)/;

const ROADS: Record<string, Road> = {
  'the cart on a page': {
    ...PRODUCTS,
    thanks: RECEIVED,
    async open(page, shop) {
      await new Shopper(page, shop).returnToCheckout();
      await page.getByRole('button', { name: /I'll pick it up/ }).click();
      return { place: page, button: 'Buy' };
    },
  },
  "the cart's panel": {
    ...PRODUCTS,
    thanks: /received your order/,
    async open(page, shop) {
      await page.goto(shop.cornerShop);
      await signInOnPage(page);
      const place = panelOf(page);
      await new Shopper(page, shop).addBottles();
      await page.getByRole('button', { name: 'Shopping Cart' }).click();
      await place.getByRole('button', { name: 'Proceed to Checkout' }).click();
      await place.getByRole('button', { name: 'Select order type pick_up' }).click();
      return { place, button: 'Place Order' };
    },
  },
  'the cart in the app': {
    ...PRODUCTS,
    thanks: /received your order/,
    async open(page, shop) {
      await page.setViewportSize({ width: 390, height: 844 });
      await page.addInitScript(() => localStorage.setItem('current_merchant', '101'));
      await shop.openApp({ isChain: true });
      await page.getByRole('button', { name: 'Yes', exact: true }).click();
      await signInOnPage(page);
      await page.getByRole('button', { name: 'Red', exact: true }).click();
      await page.locator('ov-products-screen ov-product-item', { hasText: 'Rocca Serrani' }).getByRole('button', { name: 'Add to Cart' }).click();
      await page.getByRole('button', { name: /^Cart, 1/ }).click();
      await page.getByRole('button', { name: 'Proceed to Checkout' }).click();
      await page.getByRole('button', { name: 'Select order type pick_up' }).click();
      return { place: page, button: 'Place Order' };
    },
  },
  'tickets on a page': {
    ...ITEMS,
    thanks: RECEIVED,
    async open(page, shop) {
      await page.goto(`${shop.merchant}/checkout?event-id=301`);
      await signInOnPage(page);
      return { place: page, button: 'Buy' };
    },
  },
  'tickets in a frame': {
    ...ITEMS,
    thanks: /You are all set/,
    async open(page, shop) {
      const deploy = "new orvaliaWidget.Storefront(document.getElementById('shop'), { webId: 'demo' }).deploy()";
      await shop.open(
        `<script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed({ onReady: deploy })}<div id="shop"></div>`,
        '/?event-id=301',
      );
      await signInOnPage(page);
      const place = page.frameLocator('#orvalia-events-iframe');
      await place.getByRole('button', { name: /Get Tickets/ }).click();
      return { place, button: 'confirm-purchase' };
    },
  },
  'a club membership': {
    prices: /wine_clubs\/\d+(\.json)?$/,
    order: /wine_clubs/,
    thanks: RECEIVED,
    async open(page, shop) {
      await page.goto(`${shop.merchant}/checkout?club-id=601`);
      await signInOnPage(page);
      await page.getByRole('button', { name: /I'll pick it up/ }).click();
      return { place: page, button: 'Buy' };
    },
  },
  'an invoice': {
    prices: /invoices\/sent\/[^/]+$/,
    order: /charge/,
    thanks: RECEIVED,
    async open(page, shop) {
      await page.goto(`${shop.merchant}/wholesale`);
      await page.goto(`${shop.merchant}/login`);
      await page.getByRole('button', { name: "I'm a Customer" }).click();
      await signInByEmail(page, 'buyer@example.com');
      await page.waitForURL(`${shop.merchant}/`);
      await page.goto(`${shop.merchant}/invoices`);
      await page.locator('[data-hook=invoice-line]').first().click();
      await page.getByRole('link', { name: 'Pay', exact: true }).click();
      return { place: page, button: 'Pay' };
    },
  },
  "a distributor's panel": {
    ...PRODUCTS,
    thanks: /received your order/,
    async open(page, shop) {
      await shop.open(`
        <script>orvaliaWidgetLoaderConfig = { currentMerchantId: 201 };</script>
        <script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed()}
        <script>new orvaliaWidget.CartAndProfile({ webId: 'demo-portfolio' }).deploy();</script>`);
      await page.waitForFunction('orvaliaWidget.customerProfileContainer');
      await page.evaluate('orvaliaWidget.customerProfileContainer.open()');
      await signInAsked(page, 'buyer@example.com', 'wine1234');
      await expect(page.frameLocator('#orvalia-customer-profile-iframe').getByText('Marta Lupo').first()).toBeVisible();
      await page.evaluate(`(async () => {
        const data = { merchant_ids: [201], new_style: true };
        const answer = await orvaliaWidget.utils.remote_function.call('SDK_doJSON', { method: 'GET', url: 'products/search.json', data });
        const [product] = answer.data.products;
        await orvaliaWidget.cartManager.addOrRemove({ product: { ...product, option: product.merchants[0].product_options[0] }, quantity: 12 });
      })()`);
      await page.waitForFunction('!orvaliaWidget.cartManager.getCart().isSaving');
      await page.evaluate('orvaliaWidget.customerProfileContainer.close(); orvaliaWidget.cartContainer.open()');
      const place = panelOf(page);
      await place.getByRole('button', { name: 'Proceed to Checkout' }).click();
      await expect(place.getByText('Invoice to Osteria Lupo')).toBeVisible();
      return { place, button: 'Place Order' };
    },
  },
};

for (const [name, { prices, order, open, thanks }] of Object.entries(ROADS)) {
  test(`${name}: nobody pays another sum than the one on show, or twice`, async ({ page, shop }) => {
    const context = page.context();
    await context.route(
      ({ pathname }) => prices.test(pathname),
      async route => {
        const response = await letPass(route);
        // Every total is a dollar, or with a plan of a club two.
        const body = (await response.text()).replaceAll(/("value":"\$)[\d,.]+|("total_amount":"?)[\d.]+/g, '$1$21.00');
        await route.fulfill({ response, body });
      },
    );
    const { place, button } = await open(page, shop);
    const buy = place.getByRole('button', { name: button, exact: true });
    await expect(place.getByText(/\$[12]\.00/).last()).toBeVisible();
    await expect(buy).toBeEnabled();
    await context.unrouteAll();
    const sent = async () => (await shop.api.requests()).filter(request => request.method === 'POST' && order.test(request.path));
    await buy.click();
    await expect(place.getByText('The total of your order has changed.').first()).toBeAttached();
    expect(await sent()).toEqual([]);

    await context.route(
      ({ pathname }) => order.test(pathname),
      async route => {
        if (route.request().method() !== 'POST') return route.continue();
        const response = await letPass(route);
        await route.fulfill({ response, json: { result: 1, description: 'Oops' } });
      },
    );
    await expect(place.getByText(/\$[12]\.00/)).toHaveCount(0);
    await buy.click();
    await expect(place.getByText(thanks)).toBeVisible();
    expect(await sent()).toHaveLength(1);
  });
}

test('an amount that was typed stays while the page is scrolled with the mouse over it', async ({ page, shop }) => {
  await page.goto(`${shop.merchant}/checkout?gift-card-id=403`);
  await signInOnPage(page);
  const amount = page.getByRole('spinbutton').first();
  await amount.fill('100');
  await amount.hover();
  await page.mouse.wheel(0, 100);
  await expect.poll(() => page.evaluate('scrollY')).toBeGreaterThan(0);
  await expect(amount).toHaveValue('100');
});
