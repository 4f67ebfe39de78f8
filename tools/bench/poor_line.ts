import type { Browser } from 'playwright-core';
import { barePage } from './first_second.ts';
import { median, serveMarkup, type Benchmark, type Row, type Urls } from './measure.ts';
import { onSlowPhone, type PhonePage, type Visit } from './slow_phone.ts';

const ROUNDS = 5;
const PATIENCE_MS = 90_000;

interface PoorPage {
  name: string;
  path: string;
  /** What shoppers come for, in its sketch or in its component. */
  wanted: string;
  /** The goals as multiples of the bare page. */
  goals: Times;
}

export interface Times {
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
    ...PAGES.map((page, index) => {
      const middle = (stage: keyof Times) => median(rounds.map(times => times[index]![stage]));
      return tellTimes(page, { drawn: middle('drawn'), live: middle('live') }, floor);
    }),
  ];
};

/** Against the floor. */
export function tellTimes({ name, goals }: { name: string; goals: Times }, times: Times, floor: number): Row {
  const stages = (['drawn', 'live'] as const).map(stage => `${stage} after ${times[stage].toFixed(0)} ms, ${(times[stage] / floor).toFixed(1)} times as long`);
  return { name: `${name} (drawn at most ${goals.drawn} times, live ${goals.live})`, value: stages.join('; ') };
}

/** A shopper who has been here before, with a bottle in the cart. */
async function fillCart(browser: Browser, { site }: Urls): Promise<Visit['stored']> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  await page.goto(`${site}/product?product-id=1001`);
  const saved = page.waitForResponse(response => response.request().method() === 'POST' && response.url().includes('/cart/customer/'));
  await page.locator('.add-to-cart').first().click({ timeout: PATIENCE_MS });
  await saved;
  const stored = await context.storageState();
  await context.close();
  return stored;
}

export const timePoorPage = (browser: Browser, address: string, wanted: string, visit: Visit = {}): Promise<Times> =>
  onSlowPhone(browser, address, { ...visit, prepare: noting(wanted) }, readTimes);

/** The page and its frames note when what is wanted is drawn. */
export const noting = (wanted: string) => `(${noteTimes.toString()})(${JSON.stringify(wanted)})`;

/** Since the navigation, or since `start` on the page's clock. */
export async function readTimes(page: PhonePage, start = 0): Promise<Times> {
  const { drawn, live } = await until(async () => {
    const { drawn, live } = await page.evaluate<Partial<Times>>('window.noted ?? {}');
    return drawn && live ? { drawn, live } : undefined;
  });
  return { drawn: drawn - start, live: live - start };
}

/** Asks from time to time. */
export async function until<Value>(read: () => Promise<Value | undefined>): Promise<Value> {
  const end = performance.now() + PATIENCE_MS;
  while (performance.now() < end) {
    const value = await read();
    if (value) return value;
    await new Promise(resolve => setTimeout(resolve, 500));
  }
  throw new Error('The page never came so far.');
}

/** Runs in the page and its frames: the driver would hear of it late. A frame's clock starts later than that of the page around it. */
function noteTimes(wanted: string): void {
  if (window === window.top) {
    const noted: Partial<Times> = ((window as { noted?: Partial<Times> }).noted = {});
    window.addEventListener('message', ({ data }) => {
      const { stage, time } = (data ?? {}) as { stage?: keyof Times; time?: number };
      if (stage) noted[stage] = time! - performance.timeOrigin;
    });
  }
  const stages = new Set<keyof Times>();
  const note = (stage: keyof Times) => {
    if (stages.has(stage)) return;
    stages.add(stage);
    requestAnimationFrame(() => window.top!.postMessage({ stage, time: performance.timeOrigin + performance.now() }, '*'));
  };
  new MutationObserver((_, observer) => {
    const found = [...document.querySelectorAll(wanted)];
    if (found.length) note('drawn');
    if (found.every(part => part.closest('.ov-sketch'))) return;
    note('live');
    observer.disconnect();
  }).observe(document, { childList: true, subtree: true });
}
