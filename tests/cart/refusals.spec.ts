import { type Page } from '@playwright/test';
import { signInOnPage } from '../account/site.ts';
import { expect, test, type Shop } from '../rig.ts';

const NAME = 'Rocca Serrani Chianti Classico';

/** A card, and the buttons of the product's page. */
async function openProduct(shop: Shop, page: Page): Promise<void> {
  await shop.open(`<script>orvaliaWidgetLoaderConfig = { currentMerchantId: 101 };</script>
    <meta name="viewport" content="width=device-width">
    <script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed()}
    <ov-elements.product product-id="1003" merchant-id="101"></ov-elements.product>
    <ov-elements.product-cart-actions></ov-elements.product-cart-actions>
    <script>
      fetch('${shop.apiHost}/api/v1/products/search.json?ids[]=1003&merchant_ids[]=101&new_style=true&api_key=${shop.api.key}')
        .then(response => response.json())
        .then(({ data: { products: [product] } }) => {
          product.option = product.merchants[0].product_options[0];
          document.querySelector(CSS.escape('ov-elements.product-cart-actions')).product = product;
        });
    </script>`);
  await page.waitForFunction('orvaliaWidget.cartManager.isCartReady');
}

const buttons = (page: Page) => ({
  card: page.locator('ov-product-item-cart').getByRole('button'),
  page: page.getByRole('button', { name: /^(Add(ed)? To Cart|Adding…)$/ }),
});

test('two presses on any button are two bottles while the server is slow, and show at once', async ({ page, shop }) => {
  await openProduct(shop, page);
  await shop.api.rule({ path: 'cart/customer', method: 'POST', delay_ms: 2500 });
  const { card, page: own } = buttons(page);
  await card.click();
  await expect(own).toContainText('Adding', { timeout: 1000 });
  await card.click();
  await own.click();
  await expect(page.getByLabel('You have 3 items added to the cart')).toBeVisible({ timeout: 1000 });
  await expect(own).toContainText('Added To Cart');
  await expect(page.getByLabel('You have 3 items added to the cart')).toBeVisible();
});

for (const button of ['card', 'page'] as const) {
  test(`a bottle that the server refuses is not in the cart, and the ${button} says why`, async ({ page, shop }) => {
    await openProduct(shop, page);
    const refusal = `${NAME} may not be sold in your state.`;
    await shop.api.rule({ path: 'cart/customer', method: 'POST', times: 1, body: { result: 4, description: refusal } });
    const pressed = buttons(page)[button];
    await pressed.click();
    await expect(page.getByRole('alert')).toHaveText([refusal]);
    await expect(page.getByLabel(/added to the cart/)).toHaveCount(0);
    await expect(page.locator('.ov-is-asked')).toHaveCount(0);

    await pressed.click();
    await expect(page.getByRole('alert')).toHaveCount(0);
    await expect(page.getByLabel('You have 1 item added to the cart')).toBeVisible();
  });
}

for (const isFramed of [false, true]) {
  test(`ordering once more ${isFramed ? 'in a frame ' : ''}says what the store refuses, and that it was added once it was`, async ({ page, shop }) => {
    if (isFramed) {
      const deploy = `new orvaliaWidget.OrderHistory(document.getElementById('orders'), { webId: 'demo' }).deploy();`;
      await shop.open(`<script src="${shop.widgetHost}/orvalia-elements.js"></script><div id="orders" style="height: 90vh"></div>
        <ov-elements.product product-id="1003" merchant-id="101"></ov-elements.product>${shop.embed({ onReady: deploy })}`);
      await signInOnPage(page);
    } else {
      await page.goto(`${shop.merchant}/profile?section=order_history`);
      await signInOnPage(page);
    }
    const place = isFramed ? page.frameLocator('iframe[src*=order_history]') : page;
    const refusal = 'We may not send this to your state.';
    await shop.api.rule({ path: 'cart/customer', method: 'POST', times: 1, body: { result: 4, description: refusal } });
    const buyAgain = place.locator('[data-hook=add-order-items-to-cart]').first();
    await buyAgain.click();
    await expect(place.getByText(refusal).first()).toBeVisible();
    await expect(place.getByText('added to cart')).toHaveCount(0);
    await buyAgain.click();
    await expect(place.getByText('Available order items added to cart.').first()).toBeVisible();
    expect(await page.evaluate('orvaliaWidget.cartManager.getCart().numberOfItems()')).toBeGreaterThan(0);
  });
}
