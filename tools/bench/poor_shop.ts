import type { Browser } from 'playwright-core';
import type { RunningServer } from '../../dev/static_server.ts';
import { barePage } from './first_second.ts';
import { API_KEY, median, searchProducts, serveMarkup, type Benchmark, type Row, type Urls } from './measure.ts';
import { noting, readTimes, tellTimes, timePoorPage, type Times, until } from './poor_line.ts';
import { onSlowPhone, type PhonePage } from './slow_phone.ts';
import { oneLine } from './whole_shop.ts';

const ROUNDS = 5;
const CARD = '.ov-product-wrapper';
const LOOKS_AROUND_MS = 3000;

/** As multiples of the bare page. A page that only fetches the same files and draws a button is live at 3.6 and 4; the rest is their work. */
const SHOPS = [
  { name: 'The shop in the page itself', webId: 'one-line-inline', goals: { drawn: 3.5, live: 8 } },
  { name: 'The shop in a frame', webId: 'one-line', goals: { drawn: 3.5, live: 8.5 } },
];

/**
 * Their icons on a merchant's page, what shows in them first, and at most how many times as long that takes as a bare frame. What
 * makes them live can't be quicker than its files: a frame that only fetches the same ones, all at once, takes 4 times as long.
 */
const PANELS = [
  { name: "The cart's panel", icon: 'ShoppingCartIcon', button: '.ov-shopping-cart', wanted: 'ov-cart-line', goals: { drawn: 3, live: 6 } },
  {
    name: "The account's panel",
    icon: 'CustomerProfileIcon',
    button: '.ov-customer-profile',
    wanted: 'ov-login-or-register button',
    goals: { drawn: 3, live: 7 },
  },
];

/** A whole shop from one line, and panels from the click on their icons, on a slow phone and a poor line. */
export const benchPoorShop: Benchmark = async (browser, urls) => [...(await benchShops(browser, urls)), ...(await benchPanels(browser, urls))];

export async function benchShops(browser: Browser, urls: Urls): Promise<Row[]> {
  const pages = [barePage(urls), ...SHOPS.map(({ webId }) => oneLine(urls, webId))];
  const [bare, ...shops] = await inTurns(pages, (address, index) => timePoorPage(browser, address, index ? CARD : 'button'));
  return [
    { name: 'Bare page', value: `${bare!.live.toFixed(0)} ms (median of ${ROUNDS})` },
    ...SHOPS.map((shop, index) => tellTimes(shop, shops[index]!, bare!.live)),
  ];
}

export async function benchPanels(browser: Browser, urls: Urls): Promise<Row[]> {
  const [product] = await searchProducts(urls, 1);
  const bottle = { ...product, option: product!.merchants[0]!.product_options[0] };
  const content = await serveMarkup(barePage(urls));
  const bare = `<script>canClick = true; showFrame = () => document.body.append(Object.assign(document.createElement('iframe'), { src: '${atHome(content)}' }));</script>`;
  const pages = [bare, ...PANELS.map(({ icon, button }) => pageWithIcon(urls, icon, button, bottle))];
  const [frame, ...panels] = await inTurns(pages, (address, index) =>
    onSlowPhone(browser, address, { prepare: noting(PANELS[index - 1]?.wanted ?? 'button') }, timePanel),
  );
  await content.close();
  return [
    { name: 'Bare frame that fetches a product and sets its markup', value: `${frame!.live.toFixed(0)} ms (median of ${ROUNDS})` },
    ...PANELS.map((panel, index) => tellTimes(panel, panels[index]!, frame!.live)),
  ];
}

/** The shopper looks around before the click. */
async function timePanel(page: PhonePage): Promise<Times> {
  await until(() => page.evaluate<boolean>('!!window.canClick'));
  await new Promise(resolve => setTimeout(resolve, LOOKS_AROUND_MS));
  const start = await page.evaluate<number>('{ const now = performance.now(); showFrame(); now }');
  return readTimes(page, start);
}

const pageWithIcon = ({ widgets }: Urls, icon: string, button: string, bottle: object) => `<div id="icon"></div>
  <script>

    showFrame = () => document.querySelector('${button}').click();
    orvaliaWidgetLoaderConfig = { apiKey: '${API_KEY}', currentMerchantId: 101 };
    function orvaliaWidgetInit() {
      orvaliaWidget.init({ api_key: '${API_KEY}' }, async () => {
        new orvaliaWidget.${icon}(document.getElementById('icon'), { webId: 'ninth-and-fern', currentMerchantId: 101 });
        orvaliaWidget.cartManager.addToCart({ product: ${JSON.stringify(bottle)}, quantity: 1 });
        const isThere = () => document.querySelector('${button}')?.offsetWidth && orvaliaWidget.cartManager.getCart().numberOfProducts() && !orvaliaWidget.cartManager.getCart().isSaving;
        while (!isThere()) await new Promise(resolve => setTimeout(resolve, 100));
        canClick = true;
      });
    }
  </script>
  <script async src="${widgets}/orvalia-elements.js"></script><script async src="${widgets}/orvalia-widget-bundle.min.js"></script>`;

/** On the widget host's site: the browser then runs frames in the page's own process, whose line and processor are slowed down. */
const atHome = ({ url }: RunningServer) => url.replace('127.0.0.1', 'localhost');

/** One after the other, and so in rounds, that all meet the same machine; answers with the medians. */
async function inTurns(pages: string[], measure: (address: string, index: number) => Promise<Times>): Promise<Times[]> {
  const sites = await Promise.all(pages.map(markup => serveMarkup(markup)));
  const rounds: Times[][] = [];
  try {
    for (let round = 0; round < ROUNDS; round++) {
      const times: Times[] = [];
      for (const [index, site] of sites.entries()) times.push(await measure(atHome(site), index));
      rounds.push(times);
    }
  } finally {
    await Promise.all(sites.map(site => site.close()));
  }
  return pages.map((_, index) => {
    const middle = (stage: keyof Times) => median(rounds.map(times => times[index]![stage]));
    return { drawn: middle('drawn'), live: middle('live') };
  });
}
