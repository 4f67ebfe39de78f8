import { type FrameLocator, type Page } from '@playwright/test';
import { DESKTOP, PHONE } from '../account/site.ts';
import { Shopper } from '../checkout/shopper.ts';
import { expect, test, type Shop } from '../rig.ts';

const panelOf = (page: Page) => page.frameLocator('#orvalia-cart-iframe');
const cartIcon = (page: Page) => page.getByRole('button', { name: 'Shopping Cart' });
const line = (cart: FrameLocator, name: string) => cart.getByRole('listitem').filter({ hasText: name });
const inCart = (page: Page) => page.evaluate(`orvaliaWidget.cartManager.getCart().getProductsList().map(({ quantity }) => quantity).sort()`);

async function visitWithBottles(page: Page, shop: Shop): Promise<void> {
  await page.goto(shop.cornerShop);
  await new Shopper(page, shop).addBottles();
}

for (const viewport of [PHONE, DESKTOP]) {
  test(`the cart icon opens the lines of the cart, which change there and on the page at ${viewport.width} px`, async ({ page, shop }) => {
    await page.setViewportSize(viewport);
    await visitWithBottles(page, shop);
    await cartIcon(page).focus();
    await page.keyboard.press('Enter');
    const cart = panelOf(page);
    const chianti = line(cart, 'Chianti');
    await expect(chianti.getByText('$35.98')).toBeInViewport();
    await expect(cart.getByText('Subtotal $64.97')).toBeVisible();
    const panel = (await page.locator('#orvalia-cart-iframe').boundingBox())!;
    expect(panel.width).toBe(viewport === PHONE ? PHONE.width : 400);

    // Two presses at once are two bottles.
    const more = chianti.getByRole('button', { name: 'increase-product-quantity-button' });
    await more.evaluate((button: HTMLElement) => [1, 2].forEach(() => button.click()));
    await expect(cart.getByText('Subtotal $100.95')).toBeVisible();
    await expect.poll(() => inCart(page)).toEqual([1, 4]);

    await line(cart, 'Belmarais')
      .getByRole('button', { name: /^Remove/ })
      .press('Enter');
    await expect(cart.getByRole('listitem')).toHaveCount(1);
    // What the page's own buttons do shows here.
    await page.evaluate('orvaliaWidget.cartManager.clearCart()');
    await expect(cart.getByText('The Cart Is Empty')).toBeVisible();
    await expect(cart.getByRole('button', { name: 'Proceed to Checkout' })).toBeDisabled();

    await cart.getByRole('button', { name: 'Close' }).press('Enter');
    await expect(cart.getByText('The Cart Is Empty')).not.toBeInViewport();
    await expect(cartIcon(page)).toBeFocused();
  });
}
