import { readFile } from 'node:fs/promises';
import { type Page } from '@playwright/test';
import { chooseOrderType, panelOf, visitWithBottles } from '../cart_panel/panels.ts';
import { ORDERS, Shopper } from '../checkout/shopper.ts';
import { expect, type Shop, test } from '../rig.ts';

interface Services {
  /** The site tag's queue, and the pixel's: both services take over what waits there when their scripts arrive. */
  dataLayer?: ArrayLike<unknown>[];
  fbq?: { queue: ArrayLike<unknown>[] };
  orvaliaWidget: { analyticsManager: { addGoogleTrackers(ids: string[]): void; addFacebookPixels(ids: string[]): void; trackView(title: string): void } };
}

test('reports reach the services on a page that brings neither of their scripts', async ({ page, shop }) => {
  await shop.open(`<script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed()}`);
  await expect(page.locator('html')).toHaveAttribute('data-ready', 'true');
  const sent = await page.evaluate(() => {
    const services = window as unknown as Services;
    const { analyticsManager } = services.orvaliaWidget;
    analyticsManager.trackView('Wines');
    // A page's own pixel, which may come after a question for consent, takes a name that is there for its own.
    if (services.fbq || services.dataLayer) throw new Error('Nobody has asked for trackers yet.');
    analyticsManager.addGoogleTrackers(['G-1']);
    analyticsManager.addFacebookPixels(['F-1']);
    return [services.dataLayer!, services.fbq!.queue].map(queue => queue.map(command => Array.from(command).slice(0, 2)));
  });
  expect(sent).toEqual([
    [
      ['js', expect.anything()],
      ['config', 'G-1'],
      ['event', 'page_view'],
    ],
    [
      ['init', 'F-1'],
      ['track', 'PageView'],
    ],
  ]);
});

/** What a merchant's accounts at Google and Facebook are told of a visit, with the sums. Views have tests of their own. */
async function told(shop: Shop): Promise<{ google: string[]; facebook: string[] }> {
  const of = async (service: string) => (await shop.api.requests(`tracked/${service}`)).map(({ body }) => body as [string, ...unknown[]]);
  const google = (await of('google')).flatMap(([kind, name, fields]) => {
    const { value, items = [] } = (fields ?? {}) as { value?: number; items?: { quantity: number; price: unknown }[] };
    const isOurs = kind === 'event' && /^(view_item|search|add_to_cart|remove_from_cart|begin_checkout|purchase|conversion)$/.test(String(name));
    const count = items.map(({ quantity }) => quantity ?? '').join(' and ');
    const worth = items.reduce((sum, { quantity, price }) => sum + quantity * Number(price), 0);
    return isOurs ? [[name, count, name === 'begin_checkout' ? worth.toFixed(2) : value].filter(Boolean).join(' ')] : [];
  });
  const facebook = (await of('facebook')).flatMap(command => {
    const name = command.find(part => /^(InitiateCheckout|Purchase|Subscribe|AddToCart)$/.test(String(part)));
    const { value } = command.at(-1) as { value?: number };
    return name ? [name === 'Purchase' || name === 'Subscribe' ? `${String(name)} ${value}` : String(name)] : [];
  });
  return { google, facebook };
}

const signIn = (page: Page) =>
  page.evaluate(`(async () => {
    const { customerManager } = orvaliaWidget;
    await customerManager.afterCustomerSignIn(await customerManager.signIn('shopper@example.com', 'wine1234', 101));
  })()`);

const WAYS: Record<string, { buy: (page: Page, shop: Shop) => Promise<void>; google: string[]; facebook: string[] }> = {
  "bottles on the site's own pages, with a reload and another quantity on the way": {
    async buy(page, shop) {
      const shopper = new Shopper(page, shop);
      await page.goto(`${shop.merchant}/shop/product/1003/chianti`);
      await page.locator('[data-hook="increase-qty"]').click();
      await page.locator('[data-hook="add-to-cart-button"]').first().click();
      await expect.poll(async () => (await told(shop)).google).toContain('add_to_cart 2');
      const views = (await shop.api.requests('tracked/facebook')).filter(({ body }) => (body as string[])[1] === 'PageView');
      expect(views).toHaveLength(1);
      await signIn(page);
      await page.goto(`${shop.merchant}/checkout`);
      await page.getByRole('button', { name: /I'll pick it up/ }).click();
      await expect(shopper.buyButton()).toBeEnabled();
      await page
        .locator('ov-checkout-item')
        .getByRole('button', { name: /increase/i })
        .first()
        .click();
      await expect.poll(async () => (await told(shop)).google).toContain('add_to_cart 1');
      await page.reload();
      await expect(shopper.buyButton()).toBeEnabled();
      await shopper.buy();
    },
    google: ['view_item', 'add_to_cart 2', 'begin_checkout 2 35.98', 'add_to_cart 1', 'purchase 3 SUM', 'conversion SUM'],
    facebook: ['AddToCart', 'InitiateCheckout', 'AddToCart', 'Purchase SUM'],
  },
  'bottles on the way back to the shop, in a second tab, and after a refused card': {
    async buy(page, shop) {
      await new Shopper(page, shop).returnToCheckout();
      await page.getByRole('button', { name: /I'll pick it up/ }).click();
      await page.goBack();
      await page.goForward();
      const tab = await page.context().newPage();
      const shopper = new Shopper(tab, shop);
      await tab.goto(`${shop.merchant}/checkout`);
      await expect(shopper.buyButton()).toBeEnabled();
      await shop.api.rule({ method: 'POST', path: ORDERS, times: 1, body: { result: 20, description: 'Your card was declined.' } });
      await shopper.buyButton().click();
      await expect(tab.getByRole('alert').first()).toBeVisible();
      await shopper.bill();
      await shopper.buy();
    },
    google: ['add_to_cart 1', 'add_to_cart 2', 'begin_checkout 1 and 2 64.97', 'purchase 1 and 2 SUM', 'conversion SUM'],
    facebook: ['AddToCart', 'AddToCart', 'InitiateCheckout', 'Purchase SUM'],
  },
  'bottles in the phone app': {
    async buy(page, shop) {
      await page.addInitScript(`localStorage.setItem('current_merchant', '101')`);
      await shop.openApp();
      await page.getByRole('button', { name: 'Yes', exact: true }).click();
      await page.evaluate(`(({ analyticsManager }) => {
        analyticsManager.addGoogleAdsTrackers([{ id: 'AW-1', sendTo: 'AW-1/order' }]);
        analyticsManager.addGoogleTrackers(['G-1']);
        analyticsManager.addFacebookPixels(['42']);
      })(orvaliaWidget)`);
      await page.getByRole('button', { name: 'search-products' }).click();
      await page.getByRole('searchbox', { name: 'Search' }).fill('chianti');
      await page.keyboard.press('Enter');
      await page.locator('ov-products-screen ov-product-item', { hasText: 'Rocca Serrani' }).getByRole('button', { name: 'Add to Cart' }).click();
      await page.getByRole('button', { name: /^Cart, 1/ }).click();
      await page.getByRole('button', { name: 'Checkout' }).click();
      await page.getByRole('button', { name: 'Continue with Email' }).click();
      await page.getByLabel('login-email', { exact: true }).fill('shopper@example.com');
      await page.keyboard.press('Enter');
      await page.getByLabel('login-password', { exact: true }).fill('wine1234');
      await page.keyboard.press('Enter');
      await page.getByRole('button', { name: 'Select order type pick_up' }).click();
      await page.getByRole('button', { name: 'Place Order' }).click();
      await expect(page.getByText('Congratulations!')).toBeVisible();
    },
    google: ['search', 'add_to_cart 1', 'begin_checkout 1 17.99', 'purchase 1 SUM', 'conversion SUM'],
    facebook: ['AddToCart', 'InitiateCheckout', 'Purchase SUM'],
  },
  'a gift card of a chosen worth': {
    async buy(page, shop) {
      await page.goto(`${shop.merchant}/checkout?gift-card-id=403`);
      await page.waitForFunction('orvaliaWidget.customerManager?.customer.isReady');
      await signIn(page);
      await page.getByLabel('enter gift card amount').fill('75');
      await expect(page.locator('ov-price-descriptors')).toContainText('$75.00');
      await new Shopper(page, shop).buyButton().click();
    },
    google: ['begin_checkout 1 10.00', 'purchase 75', 'conversion 75'],
    facebook: ['InitiateCheckout', 'Purchase 75'],
  },
  "a wine club's membership, with an extra": {
    async buy(page, shop) {
      const shopper = new Shopper(page, shop);
      await page.goto(`${shop.merchant}/checkout?wine-club-id=601`);
      await page.waitForFunction('orvaliaWidget.customerManager?.customer.isReady');
      await signIn(page);
      await page.getByRole('button', { name: /I'll pick it up/ }).click();
      await shopper.openStep('addons');
      await page.getByRole('button', { name: /wedge of cheese/ }).click();
      await expect(page.locator('ov-price-descriptors')).toContainText('$55.52');
      await shopper.buyButton().click();
    },
    google: ['begin_checkout 1 42.46', 'purchase 55.52', 'conversion 55.52'],
    facebook: ['InitiateCheckout', 'Subscribe 55.52'],
  },
  'bottles in the panel': {
    async buy(page, shop) {
      await visitWithBottles(page, shop);
      await signIn(page);
      await page.getByRole('button', { name: 'Shopping Cart' }).click();
      await panelOf(page).getByRole('button', { name: 'Proceed to Checkout' }).click();
      await chooseOrderType(panelOf(page), 'pick_up');
      await panelOf(page).getByRole('button', { name: 'Place Order' }).click();
      await expect(panelOf(page).getByText('Thank you', { exact: false }).first()).toBeVisible();
    },
    google: ['add_to_cart 1', 'add_to_cart 2', 'begin_checkout 1 and 2 64.97', 'purchase 1 and 2 SUM', 'conversion SUM'],
    facebook: ['AddToCart', 'AddToCart', 'InitiateCheckout', 'Purchase SUM'],
  },
  'tickets in a dialog of ours': {
    async buy(page, shop) {
      await shop.open(
        `<script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed({ onReady: "new orvaliaWidget.Storefront(document.getElementById('shop'), { webId: 'demo' }).deploy()" })}<div id="shop"></div>`,
        '/?event-id=301',
      );
      await page.waitForFunction('orvaliaWidget.customerManager?.customer.isReady');
      await signIn(page);
      const events = page.frameLocator('#orvalia-events-iframe');
      await events.getByRole('button', { name: 'Get Tickets ($45.00)' }).click();
      const checkout = events.getByRole('dialog', { name: 'Checkout' });
      await expect(checkout).toContainText('Total');
      await checkout.getByLabel('Quantity of Burgundy by the glass').selectOption('2');
      await expect(checkout).toContainText('$90.00');
      await checkout.getByRole('button', { name: 'confirm-purchase' }).click();
      await checkout.getByRole('button', { name: 'OK' }).click();
    },
    google: ['begin_checkout 1 45.00', 'purchase 90', 'conversion 90'],
    facebook: ['InitiateCheckout', 'Purchase 90'],
  },
  'gifts for a company, looked at once more afterwards': {
    async buy(page, shop) {
      await page.goto(`${shop.merchant}/corporate-gifts`);
      await page.waitForFunction('orvaliaWidget.customerManager?.customer.isReady');
      await signIn(page);
      const products = page.frameLocator('#orvalia-containers-iframe');
      await products.locator('ov-product-item', { hasText: 'Rocca Serrani Chianti Classico' }).getByRole('button', { name: 'Add to Cart' }).click();
      await page.waitForFunction('!orvaliaWidget.cartManager.getCart().isCartEmpty()');
      await page.getByRole('button', { name: 'Continue' }).click();
      await page.getByLabel('Name').first().fill('Clara');
      await page.getByLabel('Email').first().fill('clara@example.com');
      await page.getByRole('button', { name: 'Continue' }).click();
      await page.getByRole('button', { name: 'Place Order' }).click();
      await page.getByRole('dialog').getByRole('button', { name: 'Place Order' }).click();
      await expect(page.getByText('We have received your order')).toBeVisible();
      await page.getByRole('tab', { name: 'Items' }).click();
      await page.getByRole('tab', { name: 'Review' }).click();
      await expect(page.getByText('We have received your order')).toBeVisible();
    },
    google: ['add_to_cart 1', 'begin_checkout 1 17.99', 'purchase 1 17.99', 'conversion 17.99'],
    facebook: ['AddToCart', 'InitiateCheckout', 'Purchase 17.99'],
  },
};

for (const [way, { buy, google, facebook }] of Object.entries(WAYS)) {
  test(`a merchant's accounts hear each step once, and the right sum: ${way}`, async ({ page, shop }) => {
    test.slow();
    const accounts = {
      analytics: { google_tracker_ids: ['G-1'], facebook_pixel_ids: ['42'] },
      google_ads: { sales_conversion_tracker_id: 'AW-1', sales_conversion_send_to: 'AW-1/order' },
    };
    for (const id of ['demo', 'hollow-oak', 'ninth-and-fern']) {
      const { data } = (await (await page.request.get(`${shop.apiHost}/api/v1/web_data/${id}.json?api_key=${shop.api.key}`)).json()) as { data: object };
      await shop.api.rule({ path: `web_data/${id}`, body: { result: 0, data: { ...data, ...accounts } } });
    }
    // The demo's own shop is a hosted site. It names its accounts as the README says.
    const readme = await readFile(new URL('../../README.md', import.meta.url), 'utf8');
    const [, naming] = /<script>\n([^<]*addGoogleTrackers[^<]*)<\/script>/.exec(readme)!;
    await page.context().addInitScript(`addEventListener('DOMContentLoaded', () => {
      if (document.querySelector('[property="OrvaliaHosting-Sites"]')) ${naming}
    })`);
    await buy(page, shop);
    const sold = async () => (await told(shop)).google.some(event => event.startsWith('conversion'));
    await expect.poll(sold).toBe(true);
    const [order] = await new Shopper(page, shop).orders();
    const withSum = (events: string[]) => events.map(event => event.replace('SUM', String(order!.total_amount)));
    expect(await told(shop)).toEqual({ google: withSum(google), facebook: withSum(facebook) });
  });
}

test("the page's own scripts hear at the press what goes into the cart and out of it, trackers once it is saved", async ({ page, shop }) => {
  await page.addInitScript(`
    heard = [];
    gtag = (kind, name) => /_cart$/.test(name) && heard.push(name);
    for (const name of ['OV_addToCart', 'OV_removeFromCart']) {
      addEventListener(name, ({ detail: { id, name: bottle, quantity, price } }) => heard.push([name, id, bottle, quantity, price].join()));
    }`);
  await page.goto(`${shop.merchant}/shop?ov-query=chianti`);
  await page.waitForFunction('orvaliaWidget.cartManager?.isCartReady');
  const card = page.locator('.ov-product-wrapper').filter({ hasText: 'Rocca Serrani Chianti Classico' });
  await page.evaluate(`orvaliaWidget.analyticsManager.addGoogleTrackers(['G-1'])`);
  const heard = () => page.evaluate(`heard.splice(0)`);
  for (const [press, event, command] of [
    ['Add to Cart', 'OV_addToCart', 'add_to_cart'],
    ['Remove from Cart', 'OV_removeFromCart', 'remove_from_cart'],
  ] as const) {
    await shop.api.rule({ method: 'POST', path: 'cart/customer', times: 1, delay_ms: 1500 });
    await card.getByRole('button', { name: press }).click();
    await expect.poll(heard).toEqual([`${event},1003,Rocca Serrani Chianti Classico,1,17.99`]);
    await expect.poll(heard).toEqual([command]);
  }
});

test('a case put into the cart is reported by its name', async ({ page, shop }) => {
  await page.addInitScript('tracked = []; gtag = (...command) => tracked.push(command);');
  await page.goto(`${shop.cornerShop}/shop/product/1003/chianti`);
  await page.getByRole('button', { name: /^Add(ed)? a Case/ }).click();
  await page.evaluate(`orvaliaWidget.analyticsManager.addGoogleTrackers(['G-1'])`);
  const cases = () => page.evaluate(`tracked.filter(([, , fields]) => fields?.event_category === 'Cart').map(([, name]) => name)`);
  await expect.poll(cases).toContain('addCaseToCart');
});
