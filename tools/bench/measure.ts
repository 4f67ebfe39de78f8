import { createServer } from 'node:http';
import type { Browser, Page } from 'playwright-core';
import { listen, type RunningServer } from '../../dev/static_server.ts';

export interface Row {
  name: string;
  value: string;
}

export interface Urls {
  api: string;
  widgets: string;
  site: string;
}

export type Benchmark = (browser: Browser, urls: Urls) => Promise<Row[]>;

export const API_KEY = '0123456789abcdef0123456789abcdef';
const LONGEST_PAGE_MS = 60_000;
/** What every search of a product names besides the product. */
export const SEARCH = `merchant_ids[]=101&all_merchant_products=true&new_style=true&with_barcode=true&api_key=${API_KEY}`;

export interface Product {
  id: string;
  merchants: { product_options: object[] }[];
}

export async function searchProducts({ api }: Urls, limit: number): Promise<Product[]> {
  const response = await fetch(`${api}/api/v1/products/search.json?limit=${limit}&${SEARCH}`);
  return ((await response.json()) as { data: { products: Product[] } }).data.products;
}

export function median(numbers: number[]): number {
  const sorted = numbers.toSorted((a, b) => a - b);
  const middle = sorted.length >> 1;
  return sorted.length % 2 ? sorted[middle]! : (sorted[middle - 1]! + sorted[middle]!) / 2;
}

/** Opens a merchant's page of the given markup in a fresh browser profile. */
export async function withPage<Result>(browser: Browser, markup: string, measure: (page: Page) => Promise<Result>): Promise<Result> {
  const site = await serveMarkup(markup);
  const context = await browser.newContext();
  try {
    const page = await context.newPage();
    await page.goto(site.url, { waitUntil: 'commit' });
    return await measure(page);
  } finally {
    await context.close();
    await site.close();
  }
}

/**
 * The times that the page itself reports, each as soon as it calls `report('<its name>')`. Nothing watches the page
 * meanwhile: a driver adds work of its own to every frame, and so would make a page with frames look slower than it is.
 * The shopper comes from another page of the site, so that no page pays for the start of its process, and after a while,
 * because a new window of the browser first loads parts of its own.
 */
export async function timePage<Name extends string>(browser: Browser, markup: string, names: readonly Name[]): Promise<Record<Name, number>> {
  const times = new Map<string, number>();
  const reported = Promise.withResolvers<Record<Name, number>>();
  const reports = `<script>const report = name => navigator.sendBeacon('/report?' + name + '=' + performance.now());</script>`;
  const site = await serveMarkup(reports + markup, path => {
    const [name, time] = path.replace('/report?', '').split('=');
    times.set(name!, Number(time));
    if (names.every(expected => times.has(expected)))
      reported.resolve(Object.fromEntries(names.map(expected => [expected, times.get(expected)])) as Record<Name, number>);
  });
  const giveUp = () => reported.reject(new Error(`Of ${names.join(', ')} the page has only reported: ${[...times.keys()].join(', ')}`));
  const patience = setTimeout(giveUp, LONGEST_PAGE_MS);
  const devTools = await browser.newBrowserCDPSession();
  const { browserContextId } = await devTools.send('Target.createBrowserContext');
  try {
    await devTools.send('Target.createTarget', { url: `${site.url}/before`, browserContextId });
    return await reported.promise;
  } finally {
    clearTimeout(patience);
    await devTools.send('Target.disposeBrowserContext', { browserContextId });
    await site.close();
  }
}

/** Milliseconds in which the page's thread runs scripts while `act` is under way. */
export async function scriptTime(page: Page, act: () => Promise<void>): Promise<number> {
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Profiler.enable');
  await devTools.send('Profiler.start');
  await act();
  const { nodes, samples = [], timeDeltas = [] } = (await devTools.send('Profiler.stop')).profile;
  const outside = new Set(nodes.filter(({ callFrame }) => ['(program)', '(idle)'].includes(callFrame.functionName)).map(({ id }) => id));
  return samples.reduce((sum, node, index) => sum + (outside.has(node) ? 0 : timeDeltas[index]!), 0) / 1000;
}

interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  /** The time in microseconds, like all times here. */
  ts: number;
  dur?: number;
  /** The thread's own time: what other programs take of the machine doesn't count. */
  tdur?: number;
  args?: { name?: string };
}

const SCRIPT_EVENTS = ['EvaluateScript', 'FunctionCall', 'RunMicrotasks', 'v8.callFunction', 'v8.run'];

/** What the page's thread did while `act` was under way, in milliseconds: all its scripts, and the longest task without a break. */
export async function threadTimes(browser: Browser, page: Page, act: () => Promise<void>): Promise<{ scripts: number; longestTask: number }> {
  await browser.startTracing(page, { categories: ['toplevel', 'devtools.timeline', 'disabled-by-default-devtools.timeline', 'v8.execute'] });
  await act();
  const { traceEvents } = JSON.parse((await browser.stopTracing()).toString()) as { traceEvents: TraceEvent[] };
  const thread = ({ pid, tid }: TraceEvent) => `${pid} ${tid}`;
  const threads = new Set(traceEvents.filter(({ name, args }) => name === 'thread_name' && args?.name === 'CrRendererMain').map(thread));
  const events = traceEvents.filter(event => event.tdur && threads.has(thread(event)));

  const ends = new Map<string, number>();
  let scripts = 0;
  for (const event of events.filter(({ name }) => SCRIPT_EVENTS.includes(name)).toSorted((one, other) => one.ts - other.ts || other.dur! - one.dur!)) {
    // Scripts call scripts; the outermost holds the time of all.
    if (event.ts < (ends.get(thread(event)) ?? 0)) continue;
    ends.set(thread(event), event.ts + event.dur!);
    scripts += event.tdur!;
  }
  const tasks = events.filter(({ name }) => name.endsWith('RunTask')).map(({ tdur }) => tdur!);
  return { scripts: scripts / 1000, longestTask: Math.max(...tasks) / 1000 };
}

/** A page of another site that tells the page around it that it is there, and does nothing else. */
export const FRAME_OF_ANOTHER_SITE = `<script>document.write('<iframe hidden src="//localhost:' + location.port + '/word"></iframe>');</script>`;

/**
 * A real server: a page that the browser is handed by its driver may not load from this machine's ports. Its address is
 * another site than the widget host's, as with merchants, so that the browser starts a process for our frames.
 */
export async function serveMarkup(markup: string, onRequest?: (path: string) => void): Promise<RunningServer> {
  const pages = new Map([
    ['/', markup],
    ['/before', `<script>onload = () => setTimeout(() => location.assign('/'), 1000);</script>`],
    ['/word', `<script>parent.postMessage('here', '*');</script>`],
  ]);
  const server = createServer(({ url = '' }, response) => {
    const page = pages.get(url);
    if (page === undefined) onRequest?.(url);
    response.writeHead(page === undefined ? 204 : 200, { 'content-type': 'text/html; charset=utf-8' });
    // Every shop has some text: the browser looks for fonts with the first of it, which is not ours to pay.
    response.end(page && `<!doctype html><title>Shop</title><body><h1>Wines of the week</h1>${page}`);
  });
  const site = await listen(server, 0);
  return { ...site, url: site.url.replace('localhost', '127.0.0.1') };
}
