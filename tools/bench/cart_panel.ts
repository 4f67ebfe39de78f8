import { readFile, rm, writeFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { API_KEY, median, searchProducts, timePage, type Benchmark, type Urls } from './measure.ts';

const ROUNDS = 9;
const dist = (file: string) => fileURLToPath(new URL(`../../dist/${file}`, import.meta.url));

/** Tells the page around as soon as the sum of the cart stands under its lines. */
const WATCH = `<script>
  new MutationObserver((_, observer) => {
    if (!/Subtotal\\s+\\$[1-9]/.test(document.body?.innerText)) return;
    observer.disconnect();
    requestAnimationFrame(() => parent.postMessage('drawn', '*'));
  }).observe(document.documentElement, { childList: true, subtree: true, characterData: true });
</script>`;

/** From the click on the cart's icon to its lines, against a bare frame that is put into the same page and fetches the cart. */
export const benchCartPanel: Benchmark = async (browser, urls) => {
  const cart = await readFile(dist('widget_mobile.html'), 'utf8');
  const products = (await searchProducts(urls, 5)).map(product => ({ ...product, option: product.merchants[0]!.product_options[0] }));
  const page = (open: string) => `
    <div id="cart"></div>
    <script>
      onmessage = ({ data }) => data === 'drawn' && finish();
      const isOpen = () => document.querySelector('#orvalia-container.opened') || document.getElementById('bare');
      const finish = () => (isOpen() ? report('drawn') : requestAnimationFrame(finish));
      orvaliaWidgetLoaderConfig = { apiKey: '${API_KEY}', currentMerchantId: 101 };
      function orvaliaWidgetInit() {
        orvaliaWidget.init({ api_key: '${API_KEY}' }, async () => {
          new orvaliaWidget.ShoppingCartIcon(document.getElementById('cart'), { webId: 'demo', currentMerchantId: 101 });
          for (const product of ${JSON.stringify(products)}) orvaliaWidget.cartManager.addToCart({ product, quantity: 1 });
          setTimeout(() => { report('opened'); ${open} }, 1500);
        });
      }
    </script><script async src="${urls.widgets}/orvalia-widget-bundle.min.js"></script>`;
  const time = async (open: string) => {
    const { opened, drawn } = await timePage(browser, page(open), ['opened', 'drawn']);
    return drawn - opened;
  };
  await writeFile(dist('widget_mobile.html'), cart.replace('<head>', `<head>${WATCH}`));
  await writeFile(dist('bare_cart.html'), bareFrame(urls));
  try {
    const rounds: { bare: number; panel: number }[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      rounds.push({
        bare: await time(`document.body.append(Object.assign(document.createElement('iframe'), { id: 'bare', src: '${urls.widgets}/bare_cart.html' }))`),
        panel: await time(`document.querySelector('.ov-shopping-cart').click()`),
      });
    }
    const [bare, panel] = [median(rounds.map(round => round.bare)), median(rounds.map(round => round.panel))];
    return [
      { name: 'Bare frame of the widget host that fetches the cart and sets its markup', value: `${bare.toFixed(0)} ms (median of ${ROUNDS})` },
      { name: "The cart's panel (at most 1.5 times)", value: `${panel.toFixed(0)} ms, ${(panel / bare).toFixed(2)} times as long` },
    ];
  } finally {
    await writeFile(dist('widget_mobile.html'), cart);
    await rm(dist('bare_cart.html'));
  }
};

function bareFrame({ api }: Urls): string {
  return `<!doctype html><head>${WATCH}</head><body><div id="cart"></div>
    <script>
      fetch('${api}/api/v1/cart/customer/101.json?api_key=${API_KEY}', { credentials: 'include' })
        .then(response => response.json())
        .then(({ data }) => {
          const { items = [] } = data?.cart ?? {};
          document.getElementById('cart').innerHTML = items.map(({ product }) => '<h2>' + product.name + '</h2>').join('') + '<p>Subtotal $1</p>';
        });
    </script></body>`;
}
