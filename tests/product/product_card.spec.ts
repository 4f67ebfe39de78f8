import { delayCode } from '../late_code.ts';
import { expect, test, type Shop } from '../rig.ts';

const card = (id: string) => `<ov-elements.product product-id="${id}" merchant-id="101"></ov-elements.product>`;

async function openShelf(shop: Shop, ...ids: string[]): Promise<void> {
  await shop.open(`
    <script>orvaliaWidgetLoaderConfig = { currentMerchantId: 101 };</script>
    <script src="${shop.widgetHost}/orvalia-elements.js"></script>
    ${shop.embed()}
    ${ids.map(card).join('')}`);
}

test('a shopper puts bottles into the cart from a card, changes how many, and finds them again after a reload', async ({ page, shop }) => {
  await openShelf(shop, '1003', '1002');
  const chianti = page.locator('.ov-product-wrapper').filter({ hasText: 'Rocca Serrani Chianti Classico' });
  await expect(chianti).toContainText('$17.99');
  expect(await shop.api.requests('products/search')).toHaveLength(2);
  await page.waitForFunction(`orvaliaWidget.cartManager.isCartReady`);

  await chianti.getByRole('button', { name: 'Add to Cart' }).click();
  await expect(chianti.getByLabel('You have 1 item added to the cart')).toBeVisible();
  await chianti.getByRole('button', { name: 'Increase Quantity' }).click();
  await expect(chianti.getByLabel('You have 2 items added to the cart')).toBeVisible();
  await expect(page.getByLabel(/added to the cart/)).toHaveCount(1);

  await page.reload();
  await expect(chianti.getByLabel('You have 2 items added to the cart')).toBeVisible();
  await chianti.getByRole('button', { name: 'Remove from Cart' }).click();
  await expect(chianti.getByRole('button', { name: 'Add to Cart' })).toBeVisible();
  await expect(page.getByLabel(/added to the cart/)).toHaveCount(0);
});

test('a card shows while its code and the inner frame are on their way, takes a click, and stays where it is', async ({ page, context, shop }) => {
  let deliverCode = await delayCode(context, shop);
  const isLoaded = openShelf(shop, '1003'); // with the inner frame
  const chianti = page.locator('.ov-product-wrapper');
  await expect(chianti).toContainText('$17.99');
  const places = () =>
    page.evaluate(() =>
      ['img', '.ov-item-price', '.ov-item-options', '.ov-item-name', '.ov-item-cart'].map(part =>
        document.querySelector(part)!.getBoundingClientRect().toJSON(),
      ),
    );
  await page.waitForFunction(() => document.querySelector('img')!.naturalWidth > 0);
  const before = await places();
  await chianti.getByRole('button', { name: 'Add to Cart' }).click();

  deliverCode();
  await isLoaded;
  await expect(chianti.getByLabel('You have 1 item added to the cart')).toBeVisible();
  await expect(page.locator('.ov-sketch')).toHaveCount(0);
  expect(await places()).toEqual(before);
  expect(await shop.api.requests('products/search')).toHaveLength(1);

  // Whoever asks for a bottle that is in the cart already keeps it.
  deliverCode = await delayCode(context, shop);
  const isLoadedAgain = page.reload();
  await page.locator('.ov-sketch').getByRole('button').click();
  deliverCode();
  await isLoadedAgain;
  await expect(page.locator('.ov-sketch')).toHaveCount(0);
  await expect(chianti.getByLabel('You have 1 item added to the cart')).toBeVisible();
});

test('a press on a card that begins before its code is there and ends later reaches the button pressed, not the heart', async ({ page, context, shop }) => {
  const deliverCode = await delayCode(context, shop);
  const isLoaded = shop.open(`
    <script>
      ovRawGlobalConfig = { merchant_configs: [{ merchant: { id: 101 } }], behavior_config: { product_item_display_config: { show_favorite: true } } };
    </script>
    <script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed()}${card('1003')}${card('1002')}`);
  await page.getByRole('button', { name: 'Add to Cart Rocca Serrani Chianti Classico' }).hover();
  await page.mouse.down();
  deliverCode();
  await isLoaded;
  await expect(page.locator('.ov-sketch')).toHaveCount(1); // the other card's code is there
  await page.mouse.up();
  await expect(page.getByLabel('You have 1 item added to the cart')).toBeVisible();
  expect(await shop.api.requests('product_list')).toHaveLength(0);
});

test('a card that the page fills shows at once, and the page hears of an early click', async ({ page, context, shop }) => {
  const deliverCode = await delayCode(context, shop);
  const record = { id: 7, name: 'Own Label', merchants: [{ id: 101, product_options: [{ option_id: 71, price: 9 }] }] };
  const isLoaded = shop.open(`
    <script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed()}
    <ov-elements.product-item product='${JSON.stringify(record)}'></ov-elements.product-item>
    <script>document.querySelector('[product]').addEventListener('onProductClick', () => (sessionStorage.heard = 'yes'));</script>`);
  await page.locator('.ov-sketch').getByText('Own Label').click();
  deliverCode();
  await isLoaded;
  await page.waitForURL(/product-id=7|product\/7/);
  expect(await page.evaluate(() => sessionStorage['heard'] as unknown)).toBe('yes');
});

test('a long shelf of the page can be read at once, and bought from wherever the shopper scrolls', async ({ page, shop }) => {
  await shop.open(`<script>orvaliaWidgetLoaderConfig = { currentMerchantId: 101 };</script>
    <script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed()}
    <script>
      fetch('${shop.apiHost}/api/v1/products/search.json?ids[]=1003&merchant_ids[]=101&all_merchant_products=true&new_style=true&api_key=${shop.api.key}')
        .then(response => response.json())
        .then(({ data: { products: [product] } }) => {
          for (let number = 1; number <= 30; number++) {
            document.body.append(Object.assign(document.createElement('ov-elements.product-item'), { product }));
          }
        });
    </script>`);
  await expect(page.getByText('$17.99')).toHaveCount(30);
  const last = page.locator('.ov-product-wrapper').last();
  await last.getByRole('button', { name: 'Add to Cart' }).click();
  await expect(last.getByLabel('You have 1 item added to the cart')).toBeVisible();
  await expect(page.locator('.ov-sketch')).not.toHaveCount(0);
});

test("a card also shows when the server doesn't answer the page itself", async ({ page, context, shop }) => {
  await context.route(`${shop.apiHost}/**/products/search.json?*`, route => (route.request().frame() === page.mainFrame() ? route.abort() : route.continue()));
  await openShelf(shop, '1003');
  await expect(page.locator('.ov-product-wrapper')).toContainText('$17.99');
});

test('a product with several options opens its page from the keyboard, a product that nobody sells shows nothing', async ({ page, shop }) => {
  await shop.publish('The product page', '/shop/product/1001/chateau-belmarais-grande-reserve');
  await openShelf(shop, '1001', 'nothing');
  await expect(page.locator('.ov-product-wrapper')).toHaveCount(1);
  await page.getByRole('button', { name: 'Add to Cart' }).focus();
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/\/shop\/product\/1001\//);
});

test('a shelf is quick to walk through with the Tab key, names its products and says what came into the cart', async ({ page, shop }) => {
  await openShelf(shop, '1002', '1003');
  const name = 'Rocca Serrani Chianti Classico';
  await expect(page.locator('.ov-product-wrapper').nth(1)).toHaveAccessibleName(name);
  const add = page.getByRole('button', { name: `Add to Cart ${name}` });
  await page.locator('.ov-product-wrapper').first().focus();
  // The button of the first card, then link and button of the second.
  for (let stop = 0; stop < 3; stop++) await page.keyboard.press('Tab');
  await expect(add).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(page.getByRole('status').filter({ hasText: `${name}: 1 in your cart` })).toBeAttached();
});
