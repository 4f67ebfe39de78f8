import { readFile, rm, writeFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { API_KEY, median, timePage, type Benchmark, type Urls } from './measure.ts';

const ROUNDS = 15;
const MERCHANT = '101';
const PRODUCTS = 18;
const dist = (file: string) => fileURLToPath(new URL(`../../dist/${file}`, import.meta.url));

/** Calls `then` as soon as a product has been drawn, by a sketch or its component. */
const whenProductIsDrawn = (then: string) => `<script>
  new MutationObserver((_, observer) => {
    if (!document.querySelector('[data-hook="ov-product-name"], .ov-item-name')) return;
    observer.disconnect();
    requestAnimationFrame(() => ${then});
  }).observe(document, { childList: true, subtree: true });
</script>`;
const IN_FRAME = whenProductIsDrawn(`parent.postMessage('drawn', '*')`);

/**
 * A whole shop from one line, opened by a link to a category with an empty cache: from the start of the navigation to the
 * first product. Against the least that could do the same, in a frame of the widget host and in the page itself.
 */
export const benchWholeShop: Benchmark = async (browser, urls) => {
  const shop = await readFile(dist('store_front.html'), 'utf8');
  await writeFile(dist('store_front.html'), shop.replace('<head>', `<head>${IN_FRAME}`));
  await writeFile(dist('bare_products.html'), `<!doctype html><head>${IN_FRAME}</head><body>${bareProducts(urls)}</body>`);
  const pages = {
    bareFrame: `${hear('bareFrame')}<iframe src="${urls.widgets}/bare_products.html"></iframe>`,
    framed: `${hear('framed')}${TO_A_CATEGORY}${oneLine(urls, 'one-line')}`,
    barePage: `${whenProductIsDrawn(`report('barePage')`)}${bareProducts(urls)}`,
    inline: `${whenProductIsDrawn(`report('inline')`)}${TO_A_CATEGORY}${WHEN_THE_LINE_RUNS}${oneLine(urls, 'one-line-inline')}`,
  };
  try {
    const times: Record<string, number[]> = {};
    for (let round = 0; round < ROUNDS; round++) {
      for (const [name, markup] of Object.entries(pages)) {
        const found = await timePage(browser, markup, name === 'inline' ? [name, 'line'] : [name]);
        for (const [part, time] of Object.entries(found)) (times[part] ??= []).push(time);
      }
    }
    const middle = (name: keyof typeof pages | 'line') => median(times[name]!);
    const against = (name: keyof typeof pages, floor: keyof typeof pages) =>
      `${middle(name).toFixed(0)} ms, ${(middle(name) / middle(floor)).toFixed(2)} times as long`;
    return [
      {
        name: `Bare frame of the widget host that fetches ${PRODUCTS} products and sets their markup`,
        value: `${middle('bareFrame').toFixed(0)} ms (median of ${ROUNDS})`,
      },
      { name: 'The shop in a frame (at most 2 times)', value: against('framed', 'bareFrame') },
      { name: 'Bare page that does the same', value: `${middle('barePage').toFixed(0)} ms` },
      // The merchant's line runs with the ready event, which alone takes three times as long as the bare page.
      { name: 'The shop in the page itself (at most 4 times)', value: against('inline', 'barePage') },
      { name: "The merchant's line runs there", value: `${middle('line').toFixed(0)} ms` },
    ];
  } finally {
    await writeFile(dist('store_front.html'), shop);
    await rm(dist('bare_products.html'));
  }
};

const TO_A_CATEGORY = `<script>history.replaceState(null, '', '?category=wine');</script>`;

const WHEN_THE_LINE_RUNS = `<script>addEventListener('OV_orvaliaWidgetReady', () => report('line'), { once: true });</script>`;

const hear = (name: string) => `<script>addEventListener('message', ({ data }) => data === 'drawn' && report('${name}'));</script>`;

/** A merchant's page that is made a shop by one line. */
export function oneLine({ widgets }: Urls, webId: string): string {
  return `<script>
      orvaliaWidgetLoaderConfig = { apiKey: '${API_KEY}' };
      function orvaliaWidgetInit() { orvaliaWidget.init({ api_key: '${API_KEY}' }); }
    </script>
    <script async src="${widgets}/orvalia-elements.js"></script><script async src="${widgets}/orvalia-widget-bundle.min.js"></script>
    <div id="shop"></div>
    <script>
      addEventListener('OV_orvaliaWidgetReady', () => new orvaliaWidget.Storefront(document.getElementById('shop'), { webId: '${webId}' }).deploy(), { once: true });
    </script>`;
}

function bareProducts({ api }: Urls): string {
  return `<div id="products"></div>
    <script>
      fetch('${api}/api/v1/products/search.json?views[]=wine&merchant_id=${MERCHANT}&new_style=true&limit=${PRODUCTS}&api_key=${API_KEY}', { credentials: 'include' })
        .then(response => response.json())
        .then(({ data: { products } }) => {
          document.getElementById('products').innerHTML = products.map(({ name, images, merchants }) =>
            '<img alt="" src="' + images.primary.medium + '"><b>$' + merchants[0].product_options[0].price + '</b><p data-hook="ov-product-name">' + name + '</p><button>Add to Cart</button>').join('');
        });
    </script>`;
}
