import { PHONE, signInOnPage } from '../account/site.ts';
import { expect, test } from '../rig.ts';

test('in a frame an order opens, is bought again, and leads to its products on the page around', async ({ page, shop }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await shop.open(`
    <script>orvaliaWidgetLoaderConfig = { currentMerchantId: 101 }; opened = [];</script>
    <script src="${shop.widgetHost}/orvalia-elements.js"></script>
    ${shop.embed()}
    <div style="height: 600px">Our shop</div><div id="orders" style="height: 700px"></div>`);
  await page.waitForFunction('orvaliaWidget.customerManager?.customer.isReady');
  await page.evaluate(`(async () => {
    const { customerManager } = orvaliaWidget;
    customerManager.updateCustomer(await customerManager.signIn('shopper@example.com', 'wine1234', 101));
    const orders = new orvaliaWidget.OrderHistoryWidget('orders', { merchant_id: 101, show_header: true });
    orders.onOpenProduct(product => opened.push(product.id));
  })()`);

  const frame = page.frameLocator('#orvalia-order-history-iframe');
  const link = frame.getByRole('button', { name: /^View Order #/ }).nth(4);
  await link.scrollIntoViewIfNeeded();
  const place = await frame.locator('html').evaluate(() => scrollY);
  await link.click();
  await expect(frame.locator('[data-hook=order-history-item]')).toBeVisible();
  expect(await frame.locator('html').evaluate(() => scrollY)).toBe(0);
  await frame.locator('[data-hook=order-history-item] [data-hook=add-order-items-to-cart]').click();
  await expect(frame.locator('#popup-message', { hasText: 'Added to cart' })).toBeInViewport();

  await frame.locator('[data-hook=product-name]').getByRole('link').first().click();
  await expect.poll(() => page.evaluate('opened.length')).toBe(1);
  await frame.getByRole('button', { name: 'Back' }).click();
  await expect(link).toBeInViewport();
  expect(place).toBeGreaterThan(500);
  await expect.poll(() => frame.locator('html').evaluate(() => scrollY)).toBeCloseTo(place, -1);

  // Other elements of ours find all they need there, too.
  await frame
    .locator('main')
    .first()
    .evaluate(view => (view.innerHTML = '<ov-elements.product product-id="1001" merchant-id="101"></ov-elements.product>'));
  await expect(frame.locator('[data-hook=ov-product-name]')).toBeVisible();
});

test('an order begins at its top, and the list stands where it was left, also after a reload', async ({ page, shop }) => {
  await page.setViewportSize(PHONE);
  await page.goto(`${shop.merchant}/orders`);
  await signInOnPage(page);
  const frame = page.frameLocator('#orvalia-order-history-iframe');
  const link = frame.getByRole('button', { name: /^View Order #/ }).nth(4);
  await link.scrollIntoViewIfNeeded();
  // The page around scrolls a moment later.
  await expect(link).toBeInViewport();
  const place = await page.evaluate(() => scrollY);
  await link.click();
  await expect(frame.getByText('Order Number:')).toBeInViewport();
  await frame.getByRole('button', { name: 'All orders' }).click();
  await expect.poll(() => page.evaluate(() => scrollY)).toBeCloseTo(place, -1);
  await page.reload();
  await expect(link).toBeInViewport();
  await expect.poll(() => page.evaluate(() => scrollY)).toBeCloseTo(place, -1);
});
