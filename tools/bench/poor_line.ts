import type { Browser, BrowserContext, Page } from 'playwright-core';
import { barePage } from './first_second.ts';
import { median, serveMarkup, type Benchmark, type Urls } from './measure.ts';

const ROUNDS = 5;
const PATIENCE_MS = 90_000;
/** A phone with a processor four times slower, in one bar of signal: 1.6 Mbit/s, 150 ms a way. */
const LINE = { latency: 150, downloadThroughput: 200_000, uploadThroughput: 90_000 };
const PHONE = { viewport: { width: 390, height: 844 } };
export const SLOWER = 4;

interface PoorPage {
  name: string;
  path: string;
  /** What shoppers come for, in its sketch or in its component. */
  wanted: string;
  /** As multiples of the bare page. */
  goals: Times;
}

interface Times {
  drawn: number;
  live: number;
}

const PAGES: PoorPage[] = [
  { name: 'Product page', path: '/product?product-id=1001', wanted: '.add-to-cart', goals: { drawn: 3, live: 6.3 } },
  { name: 'Shelves', path: '/shop', wanted: '.ov-product-wrapper', goals: { drawn: 2.7, live: 6.5 } },
  { name: 'Front page', path: '/', wanted: '.ov-product-wrapper', goals: { drawn: 2.8, live: 6.3 } },
  { name: 'Cart page', path: '/cart', wanted: 'main .ov-line', goals: { drawn: 3.5, live: 6.3 } },
];

/**
 * Whole pages with an empty cache: when the first thing to buy is drawn, by a sketch or its component, and when the
 * component is there. Against a bare page on the same line that fetches a product and sets its markup.
 */
export const benchPoorLine: Benchmark = async (browser, urls) => {
  const stored = await fillCart(browser, urls);
  const bare = await serveMarkup(barePage(urls));
  const bareTimes: number[] = [];
  const rounds: Times[][] = [];
  for (let round = 0; round < ROUNDS; round++) {
    bareTimes.push((await timePoorPage(browser, bare.url, 'button')).live);
    const times: Times[] = [];
    for (const { path, wanted } of PAGES) times.push(await timePoorPage(browser, urls.site + path, wanted, { stored }));
    rounds.push(times);
  }
  await bare.close();

  const floor = median(bareTimes);
  return [
    { name: 'Bare page', value: `${floor.toFixed(0)} ms (median of ${ROUNDS})` },
    ...PAGES.map(({ name, goals }, index) => {
      const tell = (stage: keyof Times) => {
        const time = median(rounds.map(times => times[index]![stage]));
        return `${stage} after ${time.toFixed(0)} ms, ${(time / floor).toFixed(1)} times as long`;
      };
      return { name: `${name} (drawn at most ${goals.drawn} times, live ${goals.live})`, value: `${tell('drawn')}; ${tell('live')}` };
    }),
  ];
};

/** A shopper who has been here before, with a bottle in the cart. */
async function fillCart(browser: Browser, { site }: Urls): Promise<Awaited<ReturnType<BrowserContext['storageState']>>> {
  const context = await browser.newContext(PHONE);
  const page = await context.newPage();
  await page.goto(`${site}/product?product-id=1001`);
  const saved = page.waitForResponse(response => response.request().method() === 'POST' && response.url().includes('/cart/customer/'));
  await page.locator('.add-to-cart').first().click({ timeout: PATIENCE_MS });
  await saved;
  const stored = await context.storageState();
  await context.close();
  return stored;
}

interface Visit {
  stored?: Awaited<ReturnType<typeof fillCart>>;
  prepare?: (context: BrowserContext) => Promise<void>;
  viewport?: typeof PHONE.viewport;
  /** Whose answers cross the line; everything else is at hand. */
  server?: string;
}

export async function timePoorPage(
  browser: Browser,
  address: string,
  wanted: string,
  { stored, prepare, viewport = PHONE.viewport, server }: Visit = {},
): Promise<Times> {
  const context = await browser.newContext({ viewport, storageState: stored });
  try {
    await prepare?.(context);
    const page = await context.newPage();
    await page.addInitScript(noteTimes, wanted);
    const devTools = await context.newCDPSession(page);
    await devTools.send('Network.enable');
    await devTools.send('Network.emulateNetworkConditionsByRule', { matchedNetworkConditions: [{ urlPattern: server ? `${server}/*` : '', ...LINE }] });
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
    await page.goto(address, { waitUntil: 'commit' });
    return await readTimes(page);
  } finally {
    await context.close();
  }
}

async function readTimes(page: Page): Promise<Times> {
  const noted = await page.waitForFunction(() => (window as { noted?: Times }).noted, undefined, { timeout: PATIENCE_MS, polling: 500 });
  return (await noted.jsonValue())!;
}

/** Runs in the page: the driver would hear of it late. */
function noteTimes(wanted: string): void {
  const times: Partial<Times> = {};
  const note = (stage: keyof Times) => {
    times[stage] = 0;
    requestAnimationFrame(() => {
      times[stage] = performance.now();
      if (times.drawn && times.live) (window as { noted?: object }).noted = times;
    });
  };
  new MutationObserver((_, observer) => {
    const found = [...document.querySelectorAll(wanted)];
    if (found.length && times.drawn === undefined) note('drawn');
    if (times.live !== undefined || found.every(part => part.closest('.ov-sketch'))) return;
    note('live');
    observer.disconnect();
  }).observe(document, { childList: true, subtree: true });
}
