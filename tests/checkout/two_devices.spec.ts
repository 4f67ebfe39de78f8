import { type Browser, type Page } from '@playwright/test';
import { chooseOrderType } from '../cart_panel/panels.ts';
import { CartPanel, CheckoutPage, PhoneApp } from '../random_shopper/checkouts.ts';
import { readChoices } from '../random_shopper/screen.ts';
import { expect, test, type Shop } from '../rig.ts';
import { goToPayment } from './panel_payment.ts';
import { Shopper } from './shopper.ts';

/** The same account on another device, while the first one's screen stays in sight. */
async function takePhone(browser: Browser, shop: Shop): Promise<Page> {
  const phone = await browser.newContext({ permissions: ['local-network-access'] });
  await phone.addCookies([shop.api.cookie]);
  const page = await phone.newPage();
  await page.goto(shop.merchant);
  await page.waitForFunction('orvaliaWidget.cartManager?.isCartReady && orvaliaWidget.customerManager.customer.isReady');
  await page.evaluate(`(async () => {
    const { customerManager } = orvaliaWidget;
    await customerManager.afterCustomerSignIn(await customerManager.signIn('shopper@example.com', 'wine1234', 101));
  })()`);
  await expect.poll(() => page.evaluate('orvaliaWidget.cartManager.getCart().numberOfProducts()')).toBe(2);
  return page;
}

async function addSixBottles(phone: Page): Promise<void> {
  await phone.evaluate(`(async () => {
    const data = { ids: ['1008'], merchant_ids: [101], new_style: true };
    const answer = await orvaliaWidget.utils.remote_function.call('SDK_doJSON', { method: 'GET', url: 'products/search.json', data });
    const [product] = answer.data.products;
    orvaliaWidget.cartManager.addOrRemove({ product: { ...product, option: product.merchants[0].product_options[0] }, quantity: 6 });
  })()`);
  await expect.poll(() => phone.evaluate('orvaliaWidget.cartManager.getCart().numberOfProducts()')).toBe(3);
  await expect.poll(() => phone.evaluate('orvaliaWidget.cartManager.getCart().isSaving')).toBe(false);
}

async function buyOn(phone: Page, shop: Shop): Promise<void> {
  const shopper = new Shopper(phone, shop);
  await phone.goto(`${shop.merchant}/checkout`);
  await phone.getByRole('button', { name: /I'll pick it up/ }).click();
  await shopper.buy();
}

const screens = {
  async page(page: Page, shop: Shop) {
    const shopper = new Shopper(page, shop);
    await shopper.returnToCheckout();
    await page.getByRole('button', { name: /I'll pick it up/ }).click();
    return { shopper, buyButton: shopper.buyButton(), screen: page.locator('body') };
  },
  async panel(page: Page, shop: Shop) {
    const { shopper, panel } = await goToPayment(page, shop);
    await chooseOrderType(panel, 'pick_up');
    return { shopper, buyButton: panel.getByRole('button', { name: 'Place Order' }), screen: panel.locator('body') };
  },
};

for (const [name, open] of Object.entries(screens)) {
  test(`${name}: a cart that was paid on another device is not paid again`, async ({ page, shop, browser }) => {
    const { shopper, buyButton, screen } = await open(page, shop);
    await expect(buyButton).toBeEnabled();
    await buyOn(await takePhone(browser, shop), shop);
    const { length } = await shopper.orders();
    await buyButton.click();
    await expect(screen).toContainText(/Please add products to your cart|empty/i);
    expect(await shopper.orders()).toHaveLength(length);
  });

  test(`${name}: bottles that were added on another device are shown before they are bought`, async ({ page, shop, browser }) => {
    const { shopper, buyButton, screen } = await open(page, shop);
    await expect(buyButton).toBeEnabled();
    await addSixBottles(await takePhone(browser, shop));
    const { length } = await shopper.orders();
    await buyButton.click();
    await expect(screen).toContainText('of your order has changed.');
    expect(await shopper.orders()).toHaveLength(length);
    await expect(buyButton).toBeEnabled();
    await buyButton.click();
    await expect.poll(async () => (await shopper.orders()).length).toBe(length + 1);
    expect((await shopper.orders())[0]!.single_product_orders.map(({ quantity }) => quantity).toSorted()).toEqual([1, 2, 6]);
  });
}

for (const [name, Checkout] of Object.entries({ page: CheckoutPage, panel: CartPanel, app: PhoneApp })) {
  test(`${name}: what was chosen for an order that was then placed on another device is over`, async ({ page, shop, browser }) => {
    const shopper = new Shopper(page, shop);
    await shopper.returnToCheckout();
    const checkout = new Checkout(page, shop);
    const prepare = async () => {
      await checkout.open();
      await checkout.buyButton.waitFor();
      await checkout.pickUp();
      await expect(checkout.buyButton).toBeEnabled();
    };
    await prepare();
    await checkout.enterCoupon('CHEERS5');
    await expect.poll(() => readChoices(checkout)).toMatch(/Coupon/);
    await expect.poll(() => shop.api.requests('order_history')).not.toHaveLength(0);
    await buyOn(await takePhone(browser, shop), shop);

    // The next order is begun where this one was, on the page even without loading it anew.
    if (name === 'page') await page.evaluate('orvaliaWidget.cartManager.readAgain()');
    else await page.goto(shop.merchant);
    await expect.poll(() => page.evaluate('orvaliaWidget.cartManager.getCart().numberOfProducts()')).toBe(0);
    await shopper.addBottles();
    if (name !== 'page') await prepare();
    await expect.poll(() => readChoices(checkout)).not.toMatch(/Coupon/);
    // It may have the same again, and then it does.
    await checkout.enterCoupon('CHEERS5');
    await expect.poll(() => readChoices(checkout)).toMatch(/Coupon/);
    await expect(checkout.buyButton).toBeEnabled();
    await checkout.buyButton.click();
    await expect(checkout.thanks.first()).toBeVisible();
    expect((await shopper.orders())[0]!.discount_amount).toBeGreaterThan(0);
  });
}

test('a cart that can not be read again keeps nobody from buying', async ({ page, shop }) => {
  const { shopper, buyButton } = await screens.page(page, shop);
  await expect(buyButton).toBeEnabled();
  await shop.api.rule({ method: 'GET', path: 'cart/customer', delay_ms: 20_000 });
  await shopper.buy();
});
