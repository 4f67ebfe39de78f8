/*
 * Measures two costs on a merchant's page: the script time of drawing a list of search results,
 * and the longest task while somebody types into the search box. Each figure is the median of five
 * runs, one after the other, each on a page opened for it. Both measurements let the network go
 * quiet before they start, to keep the loading of the code out of the figures.
 */
import type { Browser, Page } from 'playwright-core';
import { median, searchProducts, threadTimes, withPage, type Benchmark, type Product, type Urls } from './measure.ts';

const RUNS = 5;
const RESULTS = 18;
const MERCHANT = '101';
const TYPED = 'pinot noir';
/** Slow enough for an answer after each letter. */
const KEY_PAUSE_MS = 250;

/** A page of results once the element's code is there, and what typing into the search box costs. */
export const benchShelves: Benchmark = async (browser, urls) => [
  { name: `Script time of ${RESULTS} search results (at most 100 ms)`, value: `${(await medianOf(() => measureResults(browser, urls))).toFixed(0)} ms` },
  { name: 'Longest task while typing into the search box (at most 16 ms)', value: `${(await medianOf(() => measureTyping(browser, urls))).toFixed(1)} ms` },
];

async function medianOf(measure: () => Promise<number>): Promise<number> {
  const times: number[] = [];
  for (let run = 0; run < RUNS; run++) times.push(await measure());
  return median(times);
}

function embed({ widgets }: Urls): string {
  return `<script src="${widgets}/orvalia-elements.js"></script><script src="${widgets}/orvalia-widget-bundle.min.js"></script>`;
}

/** The first element brings the code along. */
function measureResults(browser: Browser, urls: Urls): Promise<number> {
  return withPage(browser, `${embed(urls)}<main></main>`, async page => {
    const products = await searchProducts(urls, RESULTS);
    await page.waitForSelector('main', { state: 'attached' });
    // Draws a single result outside the timing, so that the measured call finds the code already
    // loaded.
    await showResults(page, products.slice(0, 1));
    await page.waitForLoadState('networkidle');
    return (await threadTimes(browser, page, () => showResults(page, products))).scripts;
  });
}

async function showResults(page: Page, products: Product[]): Promise<void> {
  await page.evaluate(
    ({ products, merchantId }) => {
      // The properties are set before the element enters the page, so it has its results from the
      // start. `replaceChildren` removes the earlier list, which lets the wait below ask for an
      // exact count: 1 at first, then 18 if the search found that many.
      const results = Object.assign(document.createElement('ov-elements.search-results'), { merchantId, searchResults: { products }, searchParams: [] });
      document.querySelector('main')!.replaceChildren(results);
    },
    { products, merchantId: MERCHANT },
  );
  await page.waitForFunction(count => document.querySelectorAll('.ov-product-wrapper').length === count, products.length);
}

function measureTyping(browser: Browser, urls: Urls): Promise<number> {
  return withPage(browser, `${embed(urls)}<ov-elements.search-box merchant-id="${MERCHANT}"></ov-elements.search-box>`, async page => {
    const field = page.getByRole('searchbox');
    await field.waitFor();
    await page.waitForLoadState('networkidle');
    // Ten characters at 250 ms each make about 2.5 seconds of typing. The wait for the product's
    // name is inside the measurement, so work up to its appearance counts as well.
    const { longestTask } = await threadTimes(browser, page, async () => {
      await field.pressSequentially(TYPED, { delay: KEY_PAUSE_MS });
      await page.getByText('Fogline Ridge Pinot Noir').waitFor();
    });
    return longestTask;
  });
}
