/**
 * Measures what a merchant's page pays: `npm run bench`. Figures of this machine, not assertions.
 * `npm run bench -- panel app` runs those benchmarks whose titles hold one of these words.
 *
 * A benchmark in tools/bench/ gets a running shop and returns rows; add it to BENCHMARKS.
 */
import { chromium } from 'playwright-core';
import { startServers } from '../dev/start_servers.ts';
import { benchAnswersInARow } from './bench/answers_in_a_row.ts';
import { benchCards } from './bench/cards.ts';
import { benchCart } from './bench/cart.ts';
import { benchCartPanel } from './bench/cart_panel.ts';
import { benchDownloads } from './bench/downloads.ts';
import { benchFirstSecond } from './bench/first_second.ts';
import { benchFramedPage } from './bench/framed_page.ts';
import { benchLongList } from './bench/long_list.ts';
import { benchManyStores } from './bench/many_stores.ts';
import type { Benchmark } from './bench/measure.ts';
import { benchPhoneApp } from './bench/phone_app.ts';
import { benchPoorLine } from './bench/poor_line.ts';
import { benchPoorShop } from './bench/poor_shop.ts';
import { benchRemoteCalls } from './bench/remote_calls.ts';
import { benchShelves } from './bench/shelves.ts';
import { benchWholeShop } from './bench/whole_shop.ts';
import { build } from './build.ts';
import { requireChromium } from './chromium.ts';

const BENCHMARKS: Record<string, Benchmark> = {
  'What a page downloads': benchDownloads,
  'The first second of a shop, across sites': benchFirstSecond,
  'Whole pages on a slow phone and a poor line': benchPoorLine,
  'A whole shop and panels on the same line': benchPoorShop,
  "The phone app's first products on the same line": benchPhoneApp,
  'Late answers that a signed-in shopper waits for, one after the other': benchAnswersInARow,
  'A framed page': benchFramedPage,
  "The cart's panel": benchCartPanel,
  'More cards': benchCards,
  'The shelves': benchShelves,
  'A whole shop from one line': benchWholeShop,
  'A long list': benchLongList,
  'A cart': benchCart,
  'A large chain': benchManyStores,
  'Calls between page and frame': benchRemoteCalls,
};

const words = process.argv.slice(2).map(word => word.toLowerCase());
const chosen = Object.entries(BENCHMARKS).filter(([title]) => words.length === 0 || words.some(word => title.toLowerCase().includes(word)));

await build({ development: false, watch: false });
const servers = await startServers({ api: 0, widgets: 0, site: 0 });
const browser = await chromium.launch({ executablePath: requireChromium() });
const urls = { api: servers.api.url, widgets: servers.widgets.url, site: servers.site.url };

for (const [title, benchmark] of chosen) {
  console.log(`\n${title}`);
  const rows = await benchmark(browser, urls);
  const width = Math.max(...rows.map(({ name }) => name.length));
  for (const { name, value } of rows) console.log(`  ${name.padEnd(width)}  ${value}`);
}

await browser.close();
await servers.close();
