import type { Frame, Page } from '@playwright/test';
import { expect, test, type Shop } from '../rig.ts';

const STORE = 101;
const CLICKS = 40;

interface Product {
  id: string;
  option: { option_id: number; merchant_id: number; quantity: number };
}

/** The page's scripts as these tests use them, in the merchant's page and in the frame. */
interface ShopWindow {
  orvaliaWidget: {
    cartManager: { getCart(): { getProductsList(): Line[]; isSaving: boolean }; addOrRemove(change: object): void; isCartReady: boolean };
    Iframe(id: string): { inject(parent: Element, address: string, isShown: boolean): void };
  };
  Sarvik: { CartStore: new (name: string) => CartStore };
  cartStore: CartStore;
}

interface CartStore {
  productsInCart(): Line[];
  addOrRemove(product: object, quantity: number): void;
}

interface Line {
  option: { option_id: number };
  quantity: number;
}

/** The same numbers for the same seed. */
function numbersOf(seed: number): (below: number) => number {
  return below => {
    seed = (seed * 48271) % 2147483647;
    return seed % below;
  };
}

for (const seed of [11, 4711, 90210]) {
  test(`two tabs and a widget frame agree after a storm of clicks on a bad line (seed ${seed})`, async ({ page, context, shop }) => {
    const random = numbersOf(seed);
    const products = await productsOf(shop);
    const frameAddress = await shop.publish(
      `<script src="/scripts/orvalia-widget-header.js"></script><script>window.cartStore = new Sarvik.CartStore('Cart');</script>`,
      `${shop.widgetHost}/cart_mirror.html`,
    );
    const address = await shop.publish(shop.embed({ onReady: `orvaliaWidget.cartManager.syncCart(${STORE});` }));
    const secondTab = await context.newPage();
    for (const tab of [page, secondTab]) {
      await tab.goto(address);
      await tab.waitForFunction(() => (window as unknown as ShopWindow).orvaliaWidget.cartManager.isCartReady);
    }
    const frame = await openFrame(page, frameAddress);

    const wanted = new Map<number, number>();
    for (let click = 0; click < CLICKS; click++) {
      const delay_ms = random(500);
      const fate = random(6);
      if (fate < 5) await shop.api.rule({ path: 'cart/customer', delay_ms, times: 1, ...(fate === 0 && { status: 500 }), ...(fate === 1 && { drop: true }) });

      const product = products[random(products.length)]!;
      const quantity = random(4);
      const { option_id } = product.option;
      if (quantity) wanted.set(option_id, quantity);
      else wanted.delete(option_id);
      await [clickInTab(page), clickInTab(secondTab), clickInFrame(frame)][random(3)]!(product, quantity);
      await page.waitForTimeout(random(120));
    }
    await shop.api.clearRules();

    const expected = Object.fromEntries(wanted);
    const all = () => Promise.all([linesOfTab(page), linesOfTab(secondTab), linesOfFrame(frame)]);
    await expect.poll(all, { timeout: 20_000 }).toEqual([expected, expected, expected]);
    await expect.poll(() => Promise.all([page, secondTab].map(isSaving)), { timeout: 20_000 }).toEqual([false, false]);

    await page.reload();
    await expect.poll(() => linesOfTab(page)).toEqual(expected);
  });
}

test('keeps a bottle that was added just before the shopper left the page', async ({ page, shop }) => {
  const [product] = await productsOf(shop);
  const markup = shop.embed({ onReady: `orvaliaWidget.cartManager.syncCart(${STORE});` });
  await shop.publish(markup, '/next');
  await shop.open(markup);
  await page.waitForFunction(() => (window as unknown as ShopWindow).orvaliaWidget.cartManager.isCartReady);
  await shop.api.rule({ method: 'POST', path: 'cart/customer', drop: true, times: 1 });
  await clickInTab(page)(product!, 2);
  await page.goto(new URL('/next', shop.merchant).href);
  await expect.poll(() => linesOfTab(page)).toEqual({ [product!.option.option_id]: 2 });
  await expect.poll(() => isSaving(page)).toBe(false);
  await page.reload();
  await expect.poll(() => linesOfTab(page)).toEqual({ [product!.option.option_id]: 2 });
});

async function productsOf(shop: Shop): Promise<Product[]> {
  const query = new URLSearchParams({ merchant_id: String(STORE), new_style: 'true', limit: '40', api_key: shop.api.key });
  const response = await fetch(`${shop.apiHost}/api/v1/products/search.json?${query}`);
  const { data } = (await response.json()) as { data: { products: { id: string; merchants: { product_options: Product['option'][] }[] }[] } };
  const products = data.products.map(product => ({ ...product, option: product.merchants[0]!.product_options[0]! }));
  return products.filter(({ option }) => option.quantity > 5).slice(0, 6);
}

async function openFrame(page: Page, address: string): Promise<Frame> {
  await page.evaluate(src => (window as unknown as ShopWindow).orvaliaWidget.Iframe('cart-mirror').inject(document.body, src, true), address);
  const frame = await (await page.waitForSelector('#cart-mirror')).contentFrame();
  await frame!.waitForFunction(() => 'cartStore' in window);
  return frame!;
}

function clickInTab(page: Page) {
  return (product: Product, quantity: number) =>
    page.evaluate(change => (window as unknown as ShopWindow).orvaliaWidget.cartManager.addOrRemove(change), { product, quantity });
}

function clickInFrame(frame: Frame) {
  return (product: Product, quantity: number) =>
    frame.evaluate(change => (window as unknown as ShopWindow).cartStore.addOrRemove(change.product, change.quantity), { product, quantity });
}

function linesOfTab(page: Page) {
  return page.evaluate(() => {
    const lines = (window as unknown as ShopWindow).orvaliaWidget?.cartManager.getCart().getProductsList() ?? [];
    return Object.fromEntries(lines.map(({ option, quantity }) => [option.option_id, quantity]));
  });
}

function linesOfFrame(frame: Frame) {
  return frame.evaluate(() =>
    Object.fromEntries((window as unknown as ShopWindow).cartStore.productsInCart().map(({ option, quantity }) => [option.option_id, quantity])),
  );
}

function isSaving(page: Page) {
  return page.evaluate(() => (window as unknown as ShopWindow).orvaliaWidget.cartManager.getCart().isSaving);
}
