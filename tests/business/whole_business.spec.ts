import { fillPaymentForm, panelOf, signInAsked } from '../cart_panel/panels.ts';
import { expect, test } from '../rig.ts';

test("from a merchant's empty page to two orders in the account", async ({ page, shop, context }) => {
  test.setTimeout(240_000);
  await page.setViewportSize({ width: 390, height: 844 });
  await context.route('**/providers/maps.js*', route => route.abort());
  const thanks = 'We’ve received your order.';

  await test.step('finds a bottle on a page with one line, signs up on the way and buys', async () => {
    await page.goto(shop.oneLineShop);
    const shown = page.frameLocator('#orvalia-store-front-iframe');
    await shown.getByRole('searchbox').fill('pinot noir');
    await shown.getByRole('searchbox').press('Enter');
    await shown.locator('ov-product-item', { hasText: 'Fogline Ridge' }).getByRole('link').first().click();
    await shown
      .getByRole('button', { name: /^Add(ed)? To Cart$/ })
      .first()
      .click();
    await page.locator('#orvalia-cart-button').click();
    const cart = panelOf(page);
    await cart.getByRole('button', { name: 'Proceed to Checkout' }).click();
    await signInAsked(page, 'rosa.lind@example.com', 'Rosa Lind', 'riesling7', 'riesling7');
    await cart.getByRole('button', { name: 'Select order type pick_up' }).click();
    await fillPaymentForm(cart, 'Rosa Lind');
    await cart.getByRole('button', { name: 'Place Order' }).click();
    await expect(cart.getByText(thanks)).toBeInViewport();
    await cart.getByRole('button', { name: 'Done' }).click();
    await cart.getByRole('button', { name: 'Back' }).click();
    await cart.getByRole('button', { name: 'Close' }).click();
  });

  await test.step('asks the store, which answers', async () => {
    const counter = await context.newPage();
    await counter.goto(`${shop.apiHost}/store-chat`);
    await page.getByRole('button', { name: 'Chat' }).click();
    const chat = page.frameLocator('#orvalia-chat-iframe');
    await chat.getByPlaceholder('Type something...').fill('When can I come?');
    await page.keyboard.press('Enter');
    await expect(counter.getByRole('list', { name: 'Messages' })).toContainText('When can I come?');
    await counter.getByLabel('Your answer').fill('From six.');
    await counter.keyboard.press('Enter');
    await expect(chat.getByRole('log')).toContainText('From six.');
    await counter.close();
  });

  await test.step('comes back in the phone app, still signed in, and buys again', async () => {
    await shop.openApp();
    await page.getByRole('button', { name: 'Red', exact: true }).click();
    await page.locator('ov-products-screen ov-product-item', { hasText: 'Rocca Serrani' }).getByRole('button', { name: 'Add to Cart' }).click();
    await page.getByRole('button', { name: /^Cart, 1/ }).click();
    await page.getByRole('button', { name: 'Proceed to Checkout' }).click();
    await page.getByRole('button', { name: 'Select order type pick_up' }).click();
    await page.getByRole('button', { name: 'Place Order' }).click();
    await expect(page.getByText(thanks)).toBeInViewport();
  });

  await test.step('finds both orders in the account on a site made of elements', async () => {
    await page.goto(`${shop.merchant}/profile?section=order_history`);
    await expect(page.getByText('Fogline Ridge Pinot Noir').first()).toBeVisible();
    await expect(page.getByText(/Rocca Serrani/).first()).toBeVisible();
    await expect(page.locator('[data-hook=order-history-card]')).toHaveCount(2);
  });
});
