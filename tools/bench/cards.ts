import type { Browser } from 'playwright-core';
import { scriptTime, searchProducts, withPage, type Benchmark, type Urls } from './measure.ts';

const CARDS = 100;

/** What more cards cost the page once the first one has brought the code. */
export const benchCards: Benchmark = async (browser, urls) => [
  { name: `Script time of ${CARDS} more cards (at most 100 ms)`, value: `${(await measureCards(browser, urls)).toFixed(0)} ms` },
];

function embed({ widgets }: Urls): string {
  return `<script src="${widgets}/orvalia-elements.js"></script><script src="${widgets}/orvalia-widget-bundle.min.js"></script>`;
}

/** The cards' data is there, and the first card has brought the code. */
function measureCards(browser: Browser, urls: Urls): Promise<number> {
  return withPage(browser, `${embed(urls)}<ov-elements.product-item></ov-elements.product-item><div id="cards"></div>`, async page => {
    const products = await searchProducts(urls, CARDS);
    await page.waitForSelector('#cards', { state: 'attached' });
    await page.evaluate(showCards, { products: products.slice(0, 1), count: 1 });
    await page.waitForFunction(`document.querySelector('#cards button')`);
    await page.waitForLoadState('networkidle');

    return scriptTime(page, async () => {
      await page.evaluate(showCards, { products, count: CARDS });
      await page.waitForFunction(`document.querySelectorAll('#cards .ov-product-wrapper').length > ${CARDS}`);
      await page.waitForFunction(areCardsInSightReady);
    });
  });
}

/** Runs in the browser. */
function showCards({ products, count }: { products: object[]; count: number }): void {
  const cards = Array.from({ length: count }, (_, index) =>
    Object.assign(document.createElement('ov-elements.product-item'), { product: products[index % products.length] }),
  );
  document.getElementById('cards')!.append(...cards);
}

/** Runs in the browser. Those further down are sketches until the shopper comes near. */
function areCardsInSightReady(): boolean {
  return [...document.getElementById('cards')!.children].every(card => card.getBoundingClientRect().top > innerHeight || !card.querySelector('.ov-sketch'));
}
