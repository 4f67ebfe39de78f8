import { scriptTime, searchProducts, withPage, type Benchmark, type Product } from './measure.ts';

const LINES = 500;
const MIRRORS = 10;
const ADDS = 20;
const MERCHANT = '101';

type CartWindow = typeof globalThis & {
  Sarvik: { CartStore: new () => unknown };
  orvaliaWidget: {
    cartManager: { getCart(): { getProductsList(): object[] }; setCart(cart: object): void; addToCart(change: { product: object; quantity: number }): void };
  };
};

/** One more bottle for a large cart that many views follow, with all that its announcement costs the page. */
export const benchCart: Benchmark = (browser, urls) =>
  withPage(browser, `<script src="${urls.widgets}/orvalia-widget-bundle.min.js"></script>`, async page => {
    const products = await searchProducts(urls, 50);
    await page.waitForFunction(() => (globalThis as CartWindow).orvaliaWidget?.cartManager);
    await page.evaluate(fillCart, { products, lines: LINES, mirrors: MIRRORS, merchantId: MERCHANT });
    const time = await scriptTime(page, () => page.evaluate(addBottles, ADDS));
    return [{ name: `Adding a bottle to ${LINES} lines that ${MIRRORS} views follow`, value: `${(time / ADDS).toFixed(1)} ms` }];
  });

// The functions below run in the browser.

function fillCart({ products, lines, mirrors, merchantId }: { products: Product[]; lines: number; mirrors: number; merchantId: string }): void {
  const { Sarvik, orvaliaWidget } = globalThis as CartWindow;
  for (let mirror = 0; mirror < mirrors; mirror++) new Sarvik.CartStore();
  const content = Array.from({ length: lines }, (_, line) => {
    const product = structuredClone(products[line % products.length]!);
    return { ...product, id: `${line}`, option: { ...product.merchants[0]!.product_options[0], option_id: line, quantity: 100 }, quantity: 1 };
  });
  orvaliaWidget.cartManager.setCart({ merchantId, products: content });
}

async function addBottles(count: number): Promise<void> {
  const { cartManager } = (globalThis as CartWindow).orvaliaWidget;
  for (const product of cartManager.getCart().getProductsList().slice(0, count)) {
    const announced = new Promise(resolve => addEventListener('Cart_cartContentChanged', resolve, { once: true }));
    cartManager.addToCart({ product, quantity: 2 });
    await announced;
  }
}
