import { readFile } from 'node:fs/promises';
import { extname, join } from 'node:path';
import type { BrowserContext } from 'playwright-core';
import { DIST } from '../build.ts';
import { median, type Benchmark, type Urls } from './measure.ts';
import { timePoorPage } from './poor_line.ts';

const ROUNDS = 3;
const WANTED = '.ov-product-wrapper';
/** Both show banners before bottles, which are drawn where they are in sight. */
const viewport = { width: 390, height: 2400 };
const TYPES: Record<string, string> = { '.html': 'text/html', '.js': 'text/javascript', '.css': 'text/css', '.svg': 'image/svg+xml' };

/** The app's first products on a slow phone and a poor line, beside those of a merchant's site. Installed, it has its files at hand. */
export const benchPhoneApp: Benchmark = async (browser, urls) => {
  const app = `${urls.widgets}/store_mobile.html?app-id=demo.single`;
  const rounds: number[][] = [];
  for (let round = 0; round < ROUNDS; round++)
    rounds.push([
      (await timePoorPage(browser, urls.site, WANTED, { viewport })).live,
      (await timePoorPage(browser, app, WANTED, { viewport })).live,
      (await timePoorPage(browser, app, WANTED, { viewport, prepare: context => haveFilesAtHand(context, urls) })).live,
    ]);
  const [site = 0, inBrowser = 0, installed = 0] = [0, 1, 2].map(kind => median(rounds.map(times => times[kind]!)));
  const beside = (time: number) => `${time.toFixed(0)} ms, ${(time / site).toFixed(2)} times as long`;
  return [
    { name: "The site's front page", value: `${site.toFixed(0)} ms (median of ${ROUNDS})` },
    { name: 'The app in a browser (at most as long)', value: beside(inBrowser) },
    { name: 'The app with its files at hand (at most half as long)', value: beside(installed) },
  ];
};

async function haveFilesAtHand(context: BrowserContext, { api, widgets }: Urls): Promise<void> {
  const files = new Map<string, Buffer>();
  await context.route(`${widgets}/**`, async route => {
    const { pathname } = new URL(route.request().url());
    if (!files.has(pathname)) files.set(pathname, await readFile(join(DIST, pathname)).catch(() => Buffer.from('')));
    const body = files.get(pathname)!.toString().replaceAll('http://localhost:3001', api);
    await route.fulfill({ body, contentType: TYPES[extname(pathname)] });
  });
}
