import type { Browser, Page } from 'playwright-core';
import { API_KEY, median, threadTimes, type Benchmark, type Row, type Urls } from './measure.ts';
import { timePoorPage } from './poor_line.ts';
import { SLOWER } from './slow_phone.ts';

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
    { name: 'With its files at hand (at most half as long)', value: `live after ${installed.toFixed(0)} ms, ${(installed / onSite).toFixed(2)} times as long` },
    await walk(browser, address, urls),
  ];
};

/** What a shopper taps one after the other, and what shows that it is done. */
const STEPS: readonly (readonly [name: string, tapped: string, sign: string])[] = [
  ['product', 'ov-home-screen ov-product-item .ov-item-name', 'ov-product-screen .add-to-cart'],
  ['bottle in the cart', 'ov-product-screen .add-to-cart', '.cart-count'],
  ['home again', 'ov-widget-header [aria-label="Back"]', 'ov-home-screen .ov-slide'],
  ['category', 'ov-home-screen :text-is("Red")', `ov-products-screen ${WANTED}`],
  ['cart', '#cart', 'ov-cart-screen .ov-cart-footer-main'],
  ['checkout', '.ov-cart-footer-main', 'ov-payment-screen'],
  ['menu', '[aria-label="side-menu-button"]', 'ov-side-menu nav'],
  ['account', 'ov-side-menu [aria-label="side-menu-profile"]', 'ov-profile-screen'],
];

/** No change of screen may keep a slow phone from answering to a finger. */
async function walk(browser: Browser, address: string, { api }: Urls): Promise<Row> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  await context.request.post(`${api}/api/v1/users/customer/sign_in.json`, { form: { email: 'shopper@example.com', password: 'wine1234', api_key: API_KEY } });
  const page = await context.newPage();
  await showPhotos(page);
  await page.goto(address);
  await page.locator(`ov-home-screen ${WANTED}`).first().waitFor();
  await (await context.newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
  // The shopper looks around first.
  await page.waitForTimeout(3000);
  const tasks: [name: string, ms: number][] = [];
  for (const [name, tapped, sign] of STEPS) {
    // Found before the clock runs: the driver searches in the page's own thread.
    const button = await page.waitForSelector(tapped);
    const { longestTask } = await threadTimes(browser, page, async () => {
      await button.evaluate(element => setTimeout(() => (element as HTMLElement).click()));
      await page.locator(sign).first().waitFor();
      await page.waitForTimeout(1000);
    });
    tasks.push([name, longestTask]);
  }
  await context.close();
  return { name: 'Longest task in ms on a walk (at most 100)', value: tasks.map(([name, ms]) => `${name} ${ms.toFixed(0)}`).join(', ') };
}

/** Merchants have photos. The page's thread would lay out and paint each of the sample shop's drawings, which no photo asks for. */
async function showPhotos(page: Page): Promise<void> {
  const camera = await page.context().newPage();
  const photos = new Map<string, Promise<string>>();
  const take = async (address: string) => {
    const drawing = await (await fetch(address)).text();
    return camera.evaluate(async source => {
      const image = new Image();
      image.src = `data:image/svg+xml,${encodeURIComponent(source)}`;
      await image.decode();
      const canvas = Object.assign(document.createElement('canvas'), { width: image.naturalWidth, height: image.naturalHeight });
      canvas.getContext('2d')!.drawImage(image, 0, 0);
      return canvas.toDataURL('image/webp').split(',')[1]!;
    }, drawing);
  };
  await page.route('**/pictures/**', async route => {
    const address = route.request().url();
    const photo = photos.get(address) ?? take(address);
    photos.set(address, photo);
    await route.fulfill({
      contentType: 'image/webp',
      headers: { 'access-control-allow-origin': '*', 'cross-origin-resource-policy': 'cross-origin' },
      body: Buffer.from(await photo, 'base64'),
    });
  });
}
