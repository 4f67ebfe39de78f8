import type { Browser, Page } from 'playwright-core';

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

export function median(numbers: number[]): number {
  const sorted = numbers.toSorted((a, b) => a - b);
  const middle = sorted.length >> 1;
  return sorted.length % 2 ? sorted[middle]! : (sorted[middle - 1]! + sorted[middle]!) / 2;
}

/** Opens a merchant's page of the given markup in a fresh browser profile. */
export async function withPage<Result>(browser: Browser, urls: Urls, markup: string, measure: (page: Page) => Promise<Result>): Promise<Result> {
  const context = await browser.newContext();
  try {
    const page = await context.newPage();
    const address = `${urls.site}/bench`;
    await page.route(address, route => route.fulfill({ contentType: 'text/html; charset=utf-8', body: `<!doctype html><title>Shop</title><body>${markup}` }));
    await page.goto(address, { waitUntil: 'commit' });
    return await measure(page);
  } finally {
    await context.close();
  }
}
