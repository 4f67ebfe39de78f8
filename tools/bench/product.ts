/*
 * Times a merchant's page that shows one product through `<ov-elements.product>` against a page
 * that fetches the same product and sets its markup by hand, then the script time of a hundred
 * more cards. Both pages start with the same watcher script, so the same condition stops the clock
 * for each. The cards are measured last, on a page of their own where one card has already been
 * drawn.
 */
import type { Browser } from 'playwright-core';
import { median, SEARCH, scriptTime, searchProducts, timePage, withPage, type Benchmark, type Urls } from './measure.ts';

const RUNS = 15;
const CARDS = 100;
const PRODUCT = '1003';
const MERCHANT = '101';

/** A product on a merchant's page against the least that could show it, in turns, so that both meet the same machine. */
export const benchProduct: Benchmark = async (browser, urls) => {
  const bare: number[] = [];
  const ours: number[] = [];
  for (let run = 0; run < RUNS; run++) {
    bare.push(await timePage(browser, barePage(urls)));
    ours.push(await timePage(browser, `${WATCH}${embed(urls)}<ov-elements.product product-id="${PRODUCT}" merchant-id="${MERCHANT}"></ov-elements.product>`));
  }
  // The ratio is taken between the two medians, not run by run: medians of 200 ms and 500 ms read
  // "2.50 times as long".
  return [
    { name: 'Bare page that fetches it and sets its markup', value: `${median(bare).toFixed(0)} ms (median of ${RUNS})` },
    { name: '<ov-elements.product>', value: `${median(ours).toFixed(0)} ms, ${(median(ours) / median(bare)).toFixed(2)} times as long` },
    { name: `Script time of ${CARDS} more cards`, value: `${(await measureCards(browser, urls)).toFixed(0)} ms` },
  ];
};

/** Notes when a price and a button have been drawn. */
const WATCH = `<script>
  new MutationObserver((_, observer) => {
    if (!document.querySelector('b') || !document.querySelector('button')) return;
    observer.disconnect();
    requestAnimationFrame(() => report(performance.now()));
  }).observe(document.documentElement, { childList: true, subtree: true });
</script>`;

/**
 * Takes only the first product of the answer. An empty list makes the destructuring throw, so no
 * price or button appears and the watcher has nothing to report.
 */
function barePage({ api }: Urls): string {
  return `${WATCH}<div id="product"></div>
    <script>
      fetch('${api}/api/v1/products/search.json?ids[]=${PRODUCT}&${SEARCH}', { credentials: 'include' })
        .then(response => response.json())
        .then(({ data: { products: [{ name, images, merchants }] } }) => {
          document.getElementById('product').innerHTML =
            '<img alt="" src="' + images.primary.large + '"><b>$' + merchants[0].product_options[0].price + '</b><p>' + name + '</p><button>Add to Cart</button>';
        });
    </script>`;
}

function embed({ widgets }: Urls): string {
  return `<script src="${widgets}/orvalia-elements.js"></script><script src="${widgets}/orvalia-widget-bundle.min.js"></script>`;
}

/** Their data is there, and the first card has brought the code. */
function measureCards(browser: Browser, urls: Urls): Promise<number> {
  return withPage(browser, `${embed(urls)}<ov-elements.product-item></ov-elements.product-item><div id="cards"></div>`, async page => {
    // Fetched before the timing starts, so that the search doesn't count as script time.
    const products = await searchProducts(urls, CARDS);
    await page.waitForSelector('#cards', { state: 'attached' });
    await page.evaluate(showCards, { products: products.slice(0, 1), count: 1 });
    await page.waitForFunction(`document.querySelector('#cards button')`);
    await page.waitForLoadState('networkidle');

    return scriptTime(page, async () => {
      await page.evaluate(showCards, { products, count: CARDS });
      // The first card stays in `#cards`, so with one wrapper a card the count goes from 1 to 101,
      // the first number above 100.
      await page.waitForFunction(`document.querySelectorAll('#cards .ov-product-wrapper').length > ${CARDS}`);
    });
  });
}

/** Runs in the browser. */
function showCards({ products, count }: { products: object[]; count: number }): void {
  // Playwright sends this function to the page as text, so it can use only its argument. Products
  // repeat when there are fewer than cards: with 40 products, card 40 shows product 0 again.
  const cards = Array.from({ length: count }, (_, index) =>
    Object.assign(document.createElement('ov-elements.product-item'), { product: products[index % products.length] }),
  );
  document.getElementById('cards')!.append(...cards);
}
