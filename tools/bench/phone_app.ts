import type { Browser, BrowserContext, Page } from 'playwright-core';
import { median, threadTimes, type Benchmark, type Row, type Urls } from './measure.ts';
import { SLOWER, timePoorPage } from './poor_line.ts';

const ROUNDS = 3;
const WANTED = '.ov-product-wrapper';
/** Both show banners before bottles, which are drawn where they are in sight. */
const viewport = { width: 390, height: 2400 };

/** The app's first products on a slow phone and a poor line, beside those of a merchant's site, and a walk through its screens. */
export const benchPhoneApp: Benchmark = async (browser, urls) => {
  const address = `${urls.widgets}/store_mobile.html?app-id=demo.single`;
  const prepare = (context: BrowserContext) => keepFilesAtHand(context, urls);
  const times: Record<'site' | 'app' | 'installed', number[]> = { site: [], app: [], installed: [] };
  for (let round = 0; round < ROUNDS; round++) {
    times.site.push((await timePoorPage(browser, urls.site, WANTED, { viewport })).live);
    times.app.push((await timePoorPage(browser, address, WANTED, { viewport })).live);
    times.installed.push((await timePoorPage(browser, address, WANTED, { viewport, prepare })).live);
  }
  const [onSite, inApp, installed] = [median(times.site), median(times.app), median(times.installed)];
  return [
    { name: "The site's front page", value: `live after ${onSite.toFixed(0)} ms (median of ${ROUNDS})` },
    { name: 'The app (at most as long)', value: `live after ${inApp.toFixed(0)} ms, ${(inApp / onSite).toFixed(2)} times as long` },
    { name: 'With its files at hand (half of that)', value: `live after ${installed.toFixed(0)} ms, ${(installed / inApp).toFixed(2)} times as long` },
    await walk(browser, address),
  ];
};

const kept = new Map<string, Promise<{ body: Buffer; headers: Record<string, string> }>>();

/** An installed app has its scripts, styles and pictures on the phone; only the server's answers cross the line. */
async function keepFilesAtHand(context: BrowserContext, { widgets }: Urls): Promise<void> {
  await context.route(`${widgets}/**`, async route => {
    const url = route.request().url();
    if (!kept.has(url)) kept.set(url, readFile(url));
    await route.fulfill(await kept.get(url)!);
  });
}

async function readFile(url: string): Promise<{ body: Buffer; headers: Record<string, string> }> {
  const response = await fetch(url);
  return { body: Buffer.from(await response.arrayBuffer()), headers: { 'content-type': response.headers.get('content-type') ?? '' } };
}

/** What a shopper opens one after the other, and what shows that it is there. */
const STEPS: readonly (readonly [screen: string, open: (page: Page) => Promise<void>, sign: string])[] = [
  ['a product', page => page.locator('ov-home-screen .ov-item-name').first().click(), 'ov-product-screen .add-to-cart'],
  ['home again', page => page.getByRole('button', { name: 'Back' }).click(), `ov-home-screen ${WANTED}`],
  ['a category', page => page.getByRole('button', { name: 'Red', exact: true }).click(), `ov-products-screen ${WANTED}`],
  ['the cart', page => page.locator('#cart').click(), 'ov-cart-screen'],
  ['the checkout', page => page.getByRole('button', { name: 'Checkout' }).click(), 'ov-payment-screen'],
  ['the account', page => page.getByRole('button', { name: 'side-menu-profile' }).click(), 'ov-profile-screen'],
];

/** No change of screen may keep a slow phone from answering to a finger. */
async function walk(browser: Browser, address: string): Promise<Row> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  await page.goto(address);
  await (await context.newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
  const tasks: [screen: string, ms: number][] = [];
  for (const [screen, open, sign] of STEPS) {
    const { longestTask } = await threadTimes(browser, page, async () => {
      await open(page);
      await page.locator(sign).first().waitFor();
      await page.waitForTimeout(1000);
    });
    tasks.push([screen, longestTask]);
  }
  await context.close();
  return { name: 'Longest task on the way to (at most 100 ms)', value: tasks.map(([screen, ms]) => `${screen} ${ms.toFixed(0)}`).join(', ') };
}
