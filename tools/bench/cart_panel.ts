import { readFile, rm, writeFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { API_KEY, median, searchProducts, timePage, type Benchmark, type Urls } from './measure.ts';

const ROUNDS = 9;
const LINES = 5;
const dist = (file: string) => fileURLToPath(new URL(`../../dist/${file}`, import.meta.url));

/** Tells the page around as soon as all lines of the cart stand in the frame. */
const WATCH = `<script>
  new MutationObserver((_, observer) => {
    if (document.querySelectorAll('li img').length < ${LINES}) return;
    observer.disconnect();
    requestAnimationFrame(() => parent.postMessage('drawn', '*'));
  }).observe(document.documentElement, { childList: true, subtree: true });
</script>`;

/**
 * From the click on the cart's icon to the lines of a full cart, on a page where the platform is ready: the panel against a
 * frame of the widget host that fetches the same bottles and sets their markup. Then the panel is closed and opened again.
 */
export const benchCartPanel: Benchmark = async (browser, urls) => {
  const cart = await readFile(dist('widget_mobile.html'), 'utf8');
  const products = (await searchProducts(urls, LINES)).map(product => ({ ...product, option: product.merchants[0]!.product_options[0] }));
  await writeFile(dist('widget_mobile.html'), cart.replace('<head>', `<head>${WATCH}`));
  await writeFile(dist('bare_cart.html'), bareFrame(urls));
  try {
    const rounds: { bare: number; panel: number; again: number }[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      const bare = await timePage(browser, page(urls, products, `openBareFrame()`), ['opened', 'drawn']);
      const panel = await timePage(browser, page(urls, products, `icon().click()`), ['opened', 'drawn', 'closed', 'shown']);
      rounds.push({ bare: bare.drawn - bare.opened, panel: panel.drawn - panel.opened, again: panel.shown - panel.closed });
    }
    const [bare, panel, again] = (['bare', 'panel', 'again'] as const).map(name => median(rounds.map(round => round[name]))) as [number, number, number];
    return [
      { name: 'Bare frame of the widget host that fetches the bottles and sets their markup', value: `${bare.toFixed(0)} ms (median of ${ROUNDS})` },
      {
        // The browser paints nothing before the panel slides into sight.
        name: 'From the click on the icon to the lines of the cart (at most 1.8 times)',
        value: `${panel.toFixed(0)} ms, ${(panel / bare).toFixed(2)} times as long`,
      },
      { name: 'From a second click to the open panel', value: `${again.toFixed(0)} ms` },
    ];
  } finally {
    await writeFile(dist('widget_mobile.html'), cart);
    await rm(dist('bare_cart.html'));
  }
};

function page({ widgets }: Urls, products: object[], open: string): string {
  return `<div id="cart"></div>
    <script>
      const icon = () => document.querySelector('.ov-shopping-cart');
      const isOpen = () => !!document.querySelector('.orvalia-cart-container.opened');
      const until = async isTrue => { while (!isTrue()) await new Promise(requestAnimationFrame); };
      const drawn = new Promise(resolve => addEventListener('message', ({ data }) => data === 'drawn' && resolve()));
      const openBareFrame = () => document.body.append(Object.assign(document.createElement('iframe'), { src: '${widgets}/bare_cart.html' }));

      orvaliaWidgetLoaderConfig = { apiKey: '${API_KEY}', currentMerchantId: 101 };
      function orvaliaWidgetInit() {
        orvaliaWidget.init({ api_key: '${API_KEY}' }, async () => {
          new orvaliaWidget.ShoppingCartIcon(document.getElementById('cart'), { webId: 'ninth-and-fern', currentMerchantId: 101 });
          for (const product of ${JSON.stringify(products)}) orvaliaWidget.cartManager.addToCart({ product, quantity: 1 });
          await until(() => icon()?.offsetWidth && orvaliaWidget.cartManager.getCart().numberOfProducts() === ${LINES} && !orvaliaWidget.cartManager.getCart().isSaving);
          await new Promise(resolve => setTimeout(resolve, 1000));
          report('opened');
          ${open};
          await drawn;
          if (orvaliaWidget.cartContainer) await until(isOpen);
          report('drawn');
          if (!isOpen()) return;
          await new Promise(resolve => setTimeout(resolve, 500));
          orvaliaWidget.cartContainer.close();
          await new Promise(resolve => setTimeout(resolve, 500));
          report('closed');
          icon().click();
          await until(isOpen);
          report('shown');
        });
      }
    </script><script async src="${widgets}/orvalia-elements.js"></script><script async src="${widgets}/orvalia-widget-bundle.min.js"></script>`;
}

function bareFrame({ api }: Urls): string {
  return `<!doctype html><head>${WATCH}</head><body><ul id="cart"></ul>
    <script>
      fetch('${api}/api/v1/products/search.json?limit=${LINES}&merchant_ids[]=101&new_style=true&api_key=${API_KEY}', { credentials: 'include' })
        .then(response => response.json())
        .then(({ data }) => {
          document.getElementById('cart').innerHTML = data.products.map(product => '<li><img src="' + product.image + '"><b>' + product.name + '</b></li>').join('');
        });
    </script></body>`;
}
