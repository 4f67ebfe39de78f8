import type { Browser, Page } from 'playwright-core';
import { API_KEY, median, threadTimes, type Benchmark, type Row, type Urls } from './measure.ts';
import { SLOWER, timePoorPage } from './poor_line.ts';

const ROUNDS = 3;
const WANTED = '.ov-product-wrapper';
/** Both show banners before bottles, which are drawn where they are in sight. */
const viewport = { width: 390, height: 2400 };

/** The app's first products on a slow phone and a poor line, beside those of a merchant's site, and a walk through its screens. */
export const benchPhoneApp: Benchmark = async (browser, urls) => {
  const address = `${urls.widgets}/store_mobile.html?app-id=demo.single`;
  const times: Record<'site' | 'app' | 'installed', number[]> = { site: [], app: [], installed: [] };
  for (let round = 0; round < ROUNDS; round++) {
    times.site.push((await timePoorPage(browser, urls.site, WANTED, { viewport })).live);
    times.app.push((await timePoorPage(browser, address, WANTED, { viewport })).live);
    // An installed app has its scripts, styles and pictures on the phone.
    times.installed.push((await timePoorPage(browser, address, WANTED, { viewport, server: urls.api })).live);
  }
  const [onSite, inApp, installed] = [median(times.site), median(times.app), median(times.installed)];
  return [
    { name: "The site's front page", value: `live after ${onSite.toFixed(0)} ms (median of ${ROUNDS})` },
    { name: 'The app (at most as long)', value: `live after ${inApp.toFixed(0)} ms, ${(inApp / onSite).toFixed(2)} times as long` },
    { name: 'With its files at hand (half of that)', value: `live after ${installed.toFixed(0)} ms, ${(installed / inApp).toFixed(2)} times as long` },
    await walk(browser, address, urls),
  ];
};

/** What a shopper does one after the other, and what shows that it is done. */
const STEPS: readonly (readonly [name: string, act: (page: Page) => Promise<void>, sign: string])[] = [
  ['product', page => page.locator('ov-home-screen .ov-item-name').first().click(), 'ov-product-screen .add-to-cart'],
  ['bottle in the cart', page => page.locator('ov-product-screen .add-to-cart').first().click(), '.cart-count'],
  ['home again', page => page.getByRole('button', { name: 'Back' }).click(), 'ov-home-screen .ov-slide'],
  ['category', page => page.getByRole('button', { name: 'Red', exact: true }).click(), `ov-products-screen ${WANTED}`],
  ['cart', page => page.locator('#cart').click(), 'ov-cart-screen .ov-cart-footer-main'],
  ['checkout', page => page.locator('.ov-cart-footer-main').first().click(), 'ov-payment-screen'],
  // A message may lie over it.
  ['menu', page => page.getByRole('button', { name: 'side-menu-button' }).dispatchEvent('click'), 'ov-side-menu nav'],
  ['account', page => page.locator('ov-side-menu').getByRole('button', { name: 'side-menu-profile' }).click(), 'ov-profile-screen'],
];

/** No change of screen may keep a slow phone from answering to a finger. */
async function walk(browser: Browser, address: string, { api }: Urls): Promise<Row> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  await context.request.post(`${api}/api/v1/users/customer/sign_in.json`, { form: { email: 'shopper@example.com', password: 'wine1234', api_key: API_KEY } });
  const page = await context.newPage();
  await page.goto(address);
  await (await context.newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
  const tasks: [name: string, ms: number][] = [];
  for (const [name, act, sign] of STEPS) {
    const { longestTask } = await threadTimes(browser, page, async () => {
      await act(page);
      await page.locator(sign).first().waitFor();
      await page.waitForTimeout(1000);
    });
    tasks.push([name, longestTask]);
  }
  await context.close();
  return { name: 'Longest task in ms on a walk (at most 100)', value: tasks.map(([name, ms]) => `${name} ${ms.toFixed(0)}`).join(', ') };
}
