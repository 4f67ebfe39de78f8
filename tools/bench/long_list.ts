import type { Page } from 'playwright-core';
import { threadTimes, type Benchmark, type Product } from './measure.ts';

const PRODUCTS = 1000;
const PHONE = { viewport: { width: 390, height: 844 } };
/** Each frame: a hard push with the thumb. */
const STEP_PX = 120;
const PATIENCE_MS = 600_000;

/** A shopper of the phone app scrolls through a long list of products and leaves it, twice. */
export const benchLongList: Benchmark = async (browser, { widgets }) => {
  const context = await browser.newContext(PHONE);
  const page = await context.newPage();
  await makeListLong(page);
  await page.goto(`${widgets}/store_mobile.html?app-id=demo.single`);
  await page.getByRole('button', { name: 'Yes', exact: true }).click();

  const visit = async () => {
    await page.getByText('Red', { exact: true }).click();
    await page.locator('ov-products-screen [data-hook="ov-product-name"]').first().waitFor();
    const { longestTask } = await threadTimes(browser, page, () => scrollThrough(page));
    await page.getByRole('button', { name: 'Back' }).click();
    return { longestTask, megabytes: await usedMemory(page) };
  };
  const [first, second] = [await visit(), await visit()];
  await context.close();
  return [
    {
      name: `Longest task while scrolling through ${PRODUCTS} products (at most 50 ms)`,
      value: `${Math.max(first.longestTask, second.longestTask).toFixed(0)} ms`,
    },
    { name: 'Memory after leaving them, and after the same once more (flat)', value: `${first.megabytes.toFixed(1)} MB, ${second.megabytes.toFixed(1)} MB` },
  ];
};

/** The sample shop's few products, over and over, each time under other ids. */
async function makeListLong(page: Page): Promise<void> {
  let samples: Product[] | undefined;
  await page.route('**/api/v1/products/search.json*', async route => {
    const address = new URL(route.request().url());
    const [skip, limit] = ['skip', 'limit'].map(name => Number(address.searchParams.get(name)));
    address.searchParams.set('skip', '0');
    const response = await route.fetch({ url: address.href });
    const answer = (await response.json()) as { data: { products: Product[] } };
    samples ??= answer.data.products;
    const count = Math.max(0, Math.min(limit!, PRODUCTS - skip!));
    answer.data.products = Array.from({ length: count }, (_, index) => ({
      ...samples![(skip! + index) % samples!.length]!,
      id: String(100_000 + skip! + index),
    }));
    await route.fulfill({ response, json: answer });
  });
}

async function scrollThrough(page: Page): Promise<void> {
  await page.evaluate(
    ({ step, patience }) =>
      new Promise<void>((resolve, reject) => {
        const list = document.querySelector('ov-products-screen')!;
        const view = list.closest('.ov-screen')!;
        const end = performance.now() + patience;
        const scroll = () => {
          view.scrollTop += step;
          if (list.querySelector('.ov-browser-end') && view.scrollTop + view.clientHeight >= view.scrollHeight - 1) resolve();
          else if (performance.now() > end) reject(new Error(`Only ${list.querySelectorAll('ov-product-item').length} products came.`));
          else requestAnimationFrame(scroll);
        };
        scroll();
      }),
    { step: STEP_PX, patience: PATIENCE_MS },
  );
}

async function usedMemory(page: Page): Promise<number> {
  const devTools = await page.context().newCDPSession(page);
  // What the screen has left for later goes first.
  await page.waitForTimeout(3000);
  await devTools.send('HeapProfiler.collectGarbage');
  const { usedSize } = await devTools.send('Runtime.getHeapUsage');
  await devTools.detach();
  return usedSize / 1024 ** 2;
}
