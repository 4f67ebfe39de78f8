/**
 * What a flow across windows needs: a merchant's page with any markup, a shop of its own on the stand-in API,
 * and a foreign site.
 *
 *     import { expect, test } from '../rig.ts';
 *
 *     test('announces that it is ready', async ({ page, shop }) => {
 *       await shop.open(shop.embed());                        // the merchant's page, on the merchant's origin
 *       await expect(page.locator('html')).toHaveAttribute('data-ready', 'true');
 *       expect(await shop.api.requests('widget_stat')).toHaveLength(1);
 *     });
 *
 * `npm run build && npx playwright test -c tests runtime` runs one folder against dist/.
 */
import { test as base, expect } from '@playwright/test';
import { createScope, type ApiScope } from '../dev/api/test_client.testing.ts';

export interface Shop {
  /** Origins in use. */
  merchant: string;
  /**
   * The demo's second site, whose sign-in, account, cart and checkout open in panels: `page.goto(shop.cornerShop)`. It has
   * this test's shop, as the first one's pages have.
   */
  cornerShop: string;
  /** The demo's sites of one empty page with one line: a store's, in a frame or at "/inline" in the page, and a distributor's. */
  oneLineShop: string;
  portfolio: string;
  widgetHost: string;
  apiHost: string;
  /** A site that may not frame the widget host's pages. */
  foreign: string;
  /** This test's own shop state, rules and request list. */
  api: ApiScope;
  /**
   * Markup that embeds the platform with this test's API key, as a merchant would, and marks the page with
   * `data-ready="true"` when it is ready.
   */
  embed(options?: { script?: string; onReady?: string }): string;
  /** Serves the markup at the address (default: the merchant's front page) for this test's browser. Returns the address. */
  publish(markup: string, address?: string): Promise<string>;
  /** Publishes and opens. */
  open(markup: string, address?: string): Promise<void>;
  /** The phone app in a browser, of one store or of a chain. */
  openApp(options?: { isChain?: boolean }): Promise<void>;
}

export const test = base.extend<{ shop: Shop }>({
  shop: async ({ page, context }, use) => {
    const merchant = required('TEST_SITE');
    const cornerShop = required('TEST_CORNER_SHOP');
    const oneLineShop = required('TEST_ONE_LINE_SHOP');
    const portfolio = required('TEST_PORTFOLIO');
    const widgetHost = required('TEST_WIDGETS');
    const apiHost = required('TEST_API');
    const api = await createScope(apiHost);
    // Calls without a key, such as the first ping, count for this test by their cookie.
    await context.addCookies([api.cookie]);

    const shop: Shop = {
      merchant,
      cornerShop,
      oneLineShop,
      portfolio,
      widgetHost,
      apiHost,
      foreign: merchant.replace('//localhost', '//foreign.localhost'),
      api,
      embed: ({ script = 'orvalia-widget-bundle.js', onReady = '' } = {}) => `
        <script>
          function orvaliaWidgetInit() {
            orvaliaWidget.init({ api_key: '${api.key}' }, () => { document.documentElement.dataset.ready = 'true'; ${onReady} });
          }
        </script>
        <script src="${widgetHost}/${script}"></script>`,
      async publish(markup, address = '/') {
        const url = new URL(address, merchant);
        const body = `<!doctype html><html lang="en"><head><title>Shop</title></head><body>${markup}</body></html>`;
        if (url.origin === merchant) {
          // A route would make the browser ask about each request of the page, and fetch each file anew.
          await fetch(url, { method: 'PUT', headers: { cookie: `${api.cookie.name}=${api.cookie.value}` }, body });
        } else {
          await context.route(
            candidate => candidate.origin === url.origin && candidate.pathname === url.pathname,
            route => route.fulfill({ contentType: 'text/html; charset=utf-8', body }),
          );
        }
        return url.href;
      },
      async open(markup, address) {
        await page.goto(await shop.publish(markup, address));
      },
      async openApp({ isChain = false } = {}) {
        await page.goto(`${widgetHost}/store_mobile.html?app-id=demo.${isChain ? 'chain' : 'single'}`);
      },
    };
    await use(shop);
    // What a page still asks for when its flow has ended is nobody's failure.
    for (const part of [context, ...context.pages()]) await part.unrouteAll({ behavior: 'ignoreErrors' });
  },
});

export { expect };

function required(name: string): string {
  const value = process.env[name];
  if (!value) throw new Error(`${name} is not set; run the tests through the Playwright configuration in tests/.`);
  return value;
}
