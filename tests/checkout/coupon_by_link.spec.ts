/** A newsletter brings shoppers with a coupon: what the page promises is what they pay less. */
import { type Page } from '@playwright/test';
import { signInOnPage } from '../account/site.ts';
import { expect, test, type Shop } from '../rig.ts';
import { Shopper } from './shopper.ts';

const withCoupon = (coupon_name: string) => `#performAction=${encodeURIComponent(JSON.stringify({ action: 'useCoupon', params: { coupon_name } }))}`;
const WITH_COUPON = withCoupon('CHEERS5');
/** Of a newsletter that was read too late. */
const WITH_DEAD_COUPON = withCoupon('SPRING');
const REFUSED = "The coupon SPRING isn't valid for this order, which keeps CHEERS5.";

async function comeWithCoupon(page: Page, shop: Shop, address: string): Promise<void> {
  await page.goto(address);
  await signInOnPage(page);
  await new Shopper(page, shop).addBottles();
  await page.goto('about:blank');
  await page.goto(address + WITH_COUPON);
}

const places = {
  'framed shop': { path: '/', messages: (page: Page) => page.frameLocator('#orvalia-store-front-iframe') },
  'shop in the page itself': { path: '/inline', messages: (page: Page) => page },
};

for (const [place, { path, messages }] of Object.entries(places)) {
  test(`a ${place} keeps a link's coupon for the cart's panel, which gives it back to nobody who has removed it`, async ({ page, shop }) => {
    const cart = page.frameLocator('#orvalia-cart-iframe');
    const discount = cart.getByText('Coupon', { exact: true });
    const goToPayment = async () => {
      await page.locator('#orvalia-cart-button').click();
      await cart.getByRole('button', { name: 'Proceed to Checkout' }).click();
      await expect(cart.getByText('Subtotal', { exact: true })).toBeVisible();
    };
    await comeWithCoupon(page, shop, shop.oneLineShop + path);
    await messages(page).getByText('The coupon CHEERS5 was added to this order').first().waitFor();
    // Another page of the site, before the cart's panel has been asked for.
    await page.goto('about:blank');
    await page.goto(shop.oneLineShop + path);
    await goToPayment();
    await expect(discount).toBeVisible();

    await page.goto('about:blank');
    await page.goto(shop.oneLineShop + path + WITH_DEAD_COUPON);
    await messages(page).getByText('The coupon SPRING was added to this order').first().waitFor();
    await goToPayment();
    await expect(cart.getByText(REFUSED).first()).toBeVisible();
    await cart.getByRole('button', { name: 'Change to pick up' }).click();
    await expect(discount).toBeVisible();

    await cart.getByRole('button', { name: 'Clear' }).click();
    await expect(discount).toHaveCount(0);
    await page.goto('about:blank');
    await page.goto(shop.oneLineShop + path);
    await goToPayment();
    await expect(discount).toHaveCount(0);
  });
}

test("a link's coupon is there at the checkout page of a site that has one", async ({ page, shop }) => {
  const shopper = new Shopper(page, shop);
  const line = `new orvaliaWidget.Storefront(document.getElementById('shop'), { webId: 'demo' }).deploy()`;
  await shopper.returnToCheckout();
  const wines = await shop.publish(
    `<script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed({ onReady: line })}<div id="shop"></div>`,
    '/wines',
  );
  const comeToCheckout = async (link: string) => {
    await page.goto(wines + link);
    await page.frameLocator('#orvalia-store-front-iframe').getByText('was added to this order').first().waitFor();
    await page.goto(`${shop.merchant}/checkout`);
  };
  await comeToCheckout(WITH_COUPON);
  await page.getByRole('button', { name: /I'll pick it up/ }).click();
  expect((await shopper.bill()).join()).toContain('Coupon');
  await comeToCheckout(WITH_DEAD_COUPON);
  await expect(page.getByText(REFUSED)).toBeVisible();
  expect((await shopper.bill()).join()).toContain('Coupon');
  await shopper.buy();
  expect((await shopper.orders())[0]!.discount_amount).toBeGreaterThan(0);
});
