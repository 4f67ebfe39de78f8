import type { Browser, Page } from 'playwright-core';
import type { Benchmark, Urls } from './measure.ts';

const LATER_MS = 1500;
const PATIENCE_MS = 40_000;
const MOST_ANSWERS = 2;

interface Wish {
  name: string;
  path: string;
  isFulfilled(page: Page): Promise<unknown>;
}

const firstOf = (page: Page, selector: string) => page.locator(selector).filter({ visible: true }).first();
const ADD = '.add-to-cart';

const WISHES: Wish[] = [
  { name: 'Front page, first product', path: '/', isFulfilled: page => firstOf(page, '.ov-product-wrapper').waitFor() },
  { name: 'Product page, "Add To Cart"', path: '/product?product-id=1001', isFulfilled: page => firstOf(page, ADD).click({ trial: true }) },
  { name: 'Shelves, first product', path: '/shop', isFulfilled: page => firstOf(page, '.ov-product-wrapper').waitFor() },
  { name: 'Cart page, first line', path: '/cart', isFulfilled: page => page.getByText('Belmarais').filter({ visible: true }).first().waitFor() },
  { name: "Account, the shopper's address", path: '/profile', isFulfilled: seesAddress },
  { name: 'Checkout, first step', path: '/checkout', isFulfilled: page => page.getByText("I'll pick it up").first().click({ trial: true }) },
];

/**
 * How many answers of the server a signed-in shopper waits for, one after the other, before a page can be used. Each is made
 * a while later than it was; what that adds to the page's time tells how many stood in a row, whatever else the machine does.
 */
export const benchAnswersInARow: Benchmark = async (browser, urls) => {
  const quick = await timeWishes(browser, urls, 0);
  const late = await timeWishes(browser, urls, LATER_MS);
  return WISHES.map(({ name }, index) => ({
    name: `${name} (at most ${MOST_ANSWERS})`,
    value: ((late[index]! - quick[index]!) / LATER_MS).toFixed(1),
  }));
};

async function timeWishes(browser: Browser, { api, site }: Urls, delay_ms: number): Promise<number[]> {
  const context = await browser.newContext({ viewport: { width: 1280, height: 900 } });
  context.setDefaultTimeout(PATIENCE_MS);
  const control = (address: string, body: object) =>
    fetch(`${api}/__test/${address}?test_scope=`, { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify(body) });
  await control('reset', {});
  const page = await context.newPage();
  await signIn(page, site);
  await fillCart(page, site);
  if (delay_ms) await control('rules', { path: '/api/v1/', delay_ms });

  const times: number[] = [];
  for (const { path, isFulfilled } of WISHES) {
    const start = performance.now();
    await page.goto(site + path, { waitUntil: 'commit' });
    await isFulfilled(page);
    times.push(performance.now() - start);
  }
  await context.close();
  await control('reset', {});
  return times;
}

async function signIn(page: Page, site: string): Promise<void> {
  await page.goto(`${site}/login`);
  await page.getByText('Continue with Email').click();
  const email = page.locator('input[type=email]').first();
  await email.fill('shopper@example.com');
  await email.press('Enter');
  const password = page.locator('input[type=password]:not([aria-hidden])').first();
  await password.fill('wine1234');
  await password.press('Enter');
  await page.waitForURL(url => !url.pathname.startsWith('/login'), { waitUntil: 'commit' });
}

async function fillCart(page: Page, site: string): Promise<void> {
  await page.goto(`${site}/product?product-id=1001`);
  const saved = page.waitForResponse(response => response.request().method() === 'POST' && response.url().includes('/cart/customer/'));
  await firstOf(page, ADD).click();
  await saved;
}

function seesAddress(page: Page): Promise<unknown> {
  return page.waitForFunction(() => [...document.querySelectorAll('input')].some(({ value }) => value.includes('shopper@')));
}
