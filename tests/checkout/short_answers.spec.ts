/** Orders where the server tells no more than it has to. */
import { type FrameLocator, type Page } from '@playwright/test';
import { comeForBottle } from '../app/pick_store.ts';
import { cartIcon, chooseOrderType } from '../cart_panel/panels.ts';
import { changeAnswers } from '../changed_answers.ts';
import { expect, test } from '../rig.ts';
import { goToPayment } from './panel_payment.ts';
import { ORDERS, Shopper } from './shopper.ts';

interface ServerCart {
  cart?: { items: { product: { name: string; merchants: unknown }; estimated_price: unknown }[] };
}

/** The store no longer sells the bottle, which stays in the cart. */
const withoutOfferOf =
  (name: string) =>
  ({ cart }: ServerCart): void => {
    const line = cart?.items.find(({ product }) => product.name.startsWith(name));
    if (!line) return;
    Object.assign(line, { estimated_price: null, estimated_total_price: null, original_price: null, original_total_price: null });
    line.product.merchants = null;
  };

test.describe('a bottle that the store no longer sells keeps nobody from buying the others', () => {
  test('on the checkout page', async ({ page, shop }) => {
    const shopper = new Shopper(page, shop);
    await shopper.returnToCheckout();
    await changeAnswers(page, /cart\/customer/, withoutOfferOf('Château Belmarais'));
    await page.reload();
    await page.getByRole('button', { name: /I'll pick it up/ }).click();
    const bordeaux = page.getByRole('listitem').filter({ hasText: 'Call For Availability' });
    await expect(bordeaux).not.toContainText('$');
    await bordeaux.getByRole('button', { name: 'Delete item from the cart' }).click();
    await expect(bordeaux).toBeHidden();
    await shopper.buy();
    expect((await shopper.orders())[0]).toMatchObject({ single_product_orders: [{ quantity: 2 }] });
  });

  test('in the panel', async ({ page, shop }) => {
    const { panel, shopper } = await goToPayment(page, shop);
    await changeAnswers(page, /cart\/customer/, withoutOfferOf('Château Belmarais'));
    await page.reload();
    await cartIcon(page).click();
    await panel.getByRole('button', { name: 'Proceed to Checkout' }).click();
    await chooseOrderType(panel, 'pick_up');
    await panel.locator('ov-widget-header').getByRole('button', { name: 'Back' }).click();
    await takeOutAndBuy(panel, 'Château Belmarais');
    expect((await shopper.orders())[0]).toMatchObject({ single_product_orders: [{ quantity: 2 }] });
  });

  test('in the app', async ({ page, shop }) => {
    await page.setViewportSize({ width: 390, height: 844 });
    await shop.openApp({ isChain: true });
    await comeForBottle(page);
    const gone = page.locator('ov-products-screen ov-product-item').filter({ hasText: 'Fogline Ridge' });
    await gone.getByRole('button', { name: 'Add to Cart' }).click();
    await page.waitForFunction('orvaliaWidget.cartManager.getCart().getCompressedCart().products.length === 2');
    await changeAnswers(page, /cart\/customer/, withoutOfferOf('Fogline Ridge'));
    await page.reload();
    await page.getByRole('button', { name: /^Cart, 2/ }).click();
    await page.getByRole('button', { name: 'Proceed to Checkout' }).click();
    await page.getByRole('button', { name: 'Select order type pick_up' }).click();
    await page.getByRole('button', { name: 'Back' }).click();
    await takeOutAndBuy(page, 'Fogline Ridge');
  });

  async function takeOutAndBuy(screen: Page | FrameLocator, name: string): Promise<void> {
    const gone = screen.locator('ov-cart-line').filter({ hasText: name });
    await expect(gone).not.toContainText('$');
    await gone.getByRole('button', { name: /^Remove/ }).click();
    await expect(gone).toBeHidden();
    await screen.getByRole('button', { name: 'Proceed to Checkout' }).click();
    await screen.getByRole('button', { name: 'Place Order' }).click();
    await expect(screen.getByText('We’ve received your order.')).toBeVisible();
  }
});

interface ServerTotal {
  shipping_option?: { amount: number } | null;
  shipping_options?: unknown;
  price_descriptors: { key: string }[];
}

for (const ways of [1, 2]) {
  test(`a parcel costs what its way costs, also where the total counts none before it is told one of ${ways}`, async ({ page, shop }) => {
    const shopper = new Shopper(page, shop);
    await shopper.returnToCheckout();
    let isTold = false;
    page.on('request', request => (isTold ||= request.url().includes('get_total') && /shipping_option\b/.test(request.postData() ?? '')));
    await changeAnswers(page, /get_total/, (total: ServerTotal & { shipping_options?: unknown[] }) => {
      if (!total.shipping_options) return;
      total.shipping_options = total.shipping_options.slice(0, ways);
      if (!isTold) Object.assign(total, { shipping_option: null, price_descriptors: [{ key: 'total_amount', title: 'Total', value: '$70.74' }] });
    });
    await page.getByRole('button', { name: /Deliver it to me/ }).click();
    await shopper.openStep('address');
    await page.getByRole('button', { name: 'Add new address' }).click();
    await shopper.addAddress('12 Elm St', 'Hartford', 'CT', '06103');
    if (ways > 1) {
      await shopper.buyButton().click();
      await page
        .getByRole('button', { name: /Two days|Ground/ })
        .first()
        .click();
    }
    await expect(page.getByText('Shipping with')).toBeVisible();
    await shopper.buy();
  });
}

test('thanks in the panel say what was bought, and the page around hears of it, where the answer names no lines', async ({ page, shop }) => {
  await page.addInitScript(`addEventListener('message', ({ data }) => (window.hasHeard ||= JSON.stringify(data).includes('transactionSuccess')))`);
  const { panel } = await goToPayment(page, shop);
  await chooseOrderType(panel, 'pick_up');
  await changeAnswers(page, ORDERS, ({ order }: { order: Record<string, unknown> }) => {
    for (const field of Object.keys(order)) if (!['id', 'type', 'total_amount', 'price_descriptors'].includes(field)) order[field] = null;
  });
  await panel.getByRole('button', { name: 'Place Order' }).click();
  await expect(panel.getByText('3 Items')).toBeVisible();
  await expect.poll(() => page.evaluate('window.hasHeard')).toBe(true);
});
