/** What is not bought by the bottle, each from its list to its confirmation. */
import { type Page } from '@playwright/test';
import { expect, test, type Shop } from '../rig.ts';
import { signInByEmail } from '../account/site.ts';
import { Shopper } from './shopper.ts';

interface SentOrder {
  order_items: { item_type: string; number_of_units: number; item_price?: string; item_metadata?: object }[];
  payment_details: { total_amount: { units: number } };
}

async function ask<Data>(page: Page, shop: Shop, path: string): Promise<Data> {
  const answer = await page.request.get(`${shop.apiHost}/api/v1/${path}?api_key=${shop.api.key}`);
  return ((await answer.json()) as { data: Data }).data;
}

const thanks = (page: Page) => expect(page.getByText(/THANK YOU! WE'VE RECEIVED YOUR ORDER #/)).toBeVisible();

async function chooseGiftForClara(page: Page, shop: Shop): Promise<void> {
  await page.goto(`${shop.merchant}/buy-gift-cards`);
  await page.getByRole('link', { name: /\$10 to \$500/ }).click();
  await page.getByLabel('enter gift card amount').fill('75');
  await new Shopper(page, shop).openStep('gift_data');
  await page.getByRole('button', { name: "Yes, it's a gift" }).click();
  await page.getByLabel('Recipient Name').fill('Clara');
  await page.getByLabel('Email address').fill('clara@example.com');
  await expect(page.locator('ov-price-descriptors')).toContainText('$75.00');
}

for (const width of [390, 1280]) {
  test.describe(`${width} px`, () => {
    test.use({ viewport: { width, height: 844 } });

    test('a shopper buys two tickets, a gift card for a friend and a club membership', async ({ page, shop }) => {
      test.setTimeout(120_000);
      const shopper = new Shopper(page, shop);
      await page.goto(`${shop.merchant}/events`);
      await page.getByLabel('Search events').fill('burgundy');
      await page.keyboard.press('Enter');
      await expect(page.locator('[data-hook=container-single-event]')).toHaveCount(1);
      await page.getByRole('button', { name: 'More Details' }).click();
      await page
        .frameLocator('#orvalia-events-iframe')
        .getByRole('button', { name: /Get Tickets/ })
        .click();
      await shopper.signIn('shopper@example.com');
      await page.getByLabel('Quantity').fill('2');
      await expect(page.locator('ov-price-descriptors')).toContainText('$90.00');
      await shopper.buyButton().click();
      await thanks(page);
      await expect(page.getByText(/^Paid with Visa - .*1881$/)).toBeVisible();
      await page.goto(`${shop.merchant}/events?event-id=301`);
      const event = page.frameLocator('#orvalia-events-iframe');
      await event.getByRole('button', { name: 'View Your Tickets' }).click();
      const order = event.getByRole('dialog', { name: /^Order #/ });
      await expect(order).toContainText('2 x Burgundy by the glass');
      await expect(order).toContainText('$90.00');
      await order.getByRole('button', { name: 'Close' }).last().click();
      await expect(event.locator('ov-product-item')).toHaveCount(2);

      await chooseGiftForClara(page, shop);
      await shopper.buyButton().click();
      await thanks(page);

      const [gift, tickets] = await ask<SentOrder[]>(page, shop, 'payments/customers/orders/sent.json');
      expect(gift).toMatchObject({ order_items: [{ item_type: 'gift_card', item_price: '75', item_metadata: { to: 'Clara', email: 'clara@example.com' } }] });
      expect(tickets).toMatchObject({ order_items: [{ item_type: 'event_ticket', number_of_units: 2 }], payment_details: { total_amount: { units: 90 } } });

      await page.goto(`${shop.merchant}/wine-clubs`);
      const clubs = page.frameLocator('#orvalia-wine-club-iframe');
      await clubs.getByRole('button', { name: 'The Explorer' }).click();
      // The list offers the same until it is gone.
      await clubs.locator('ov-club-container').getByRole('button', { name: 'Subscribe Now' }).click();
      await page.getByRole('button', { name: /I'll pick it up/ }).click();
      await page.locator('[data-hook=current-fulfiller-container]').click();
      await page.getByRole('button', { name: /Park Slope/ }).click();
      await shopper.openStep('addons');
      await page.getByRole('button', { name: /wedge of cheese/ }).click();
      await expect.poll(() => shopper.bill()).toHaveLength(4);
      await shopper.buyButton().click();
      await thanks(page);
      const [membership] = await ask<object[]>(page, shop, 'payments/customers/subscriptions');
      expect(membership).toMatchObject({ club_id: 601, offer_type: 'pick_up', fulfiller: '102_merchant', addons: [{ id: 3 }] });
    });

    test('a restaurant orders from its distributor and pays the invoice', async ({ page, shop }) => {
      test.setTimeout(120_000);
      await page.goto(`${shop.merchant}/wholesale`);
      await page.goto(`${shop.merchant}/login`);
      await page.getByRole('button', { name: "I'm a Customer" }).click();
      await signInByEmail(page, 'owner@example.com');
      await page.waitForURL(`${shop.merchant}/`);
      await page.goto(`${shop.merchant}/shop`);
      await page.locator('ov-product-item-row button', { hasText: 'Add to Cart' }).first().click();
      await expect(page.locator('ov-product-item-row button', { hasText: 'Added to Cart' })).toHaveCount(1);
      await page.goto(`${shop.merchant}/cart`);
      await page.getByRole('button', { name: 'Checkout' }).click();
      await expect(page.getByText(/Expected delivery time: (Tuesday|Friday), /)).toBeVisible();
      // It is priced anew, and nobody can buy until then.
      const isPriced = page.waitForResponse(response => Boolean(response.request().postData()?.includes('put_in_storage')));
      await Promise.all([isPriced, page.getByRole('button', { name: 'Store this order' }).click()]);
      await page.getByRole('button', { name: 'Place Order' }).click();
      await page.waitForURL('**/order-confirmation?order-id=*');
      await thanks(page);
      await expect(page.getByText('Purchase Order Details')).toBeVisible();

      await page.goto(`${shop.merchant}/invoices`);
      const newest = page.locator('[data-hook=invoice-line]').first();
      await expect(newest).toContainText('pending');
      await newest.click();
      await page.getByRole('link', { name: 'Pay', exact: true }).click();
      await page.getByRole('button', { name: 'Pay', exact: true }).click();
      await expect(page.getByText(/THANK YOU! WE'VE RECEIVED YOUR PAYMENT FOR INVOICE #/)).toBeVisible();
      await page.goto(`${shop.merchant}/invoices`);
      await expect(newest).toContainText('paid');
    });
  });
}

test('thanks tell what was ordered, also when the bank is slow and the page is loaded anew', async ({ page, shop }) => {
  const shopper = new Shopper(page, shop);
  const buyAndReload = async () => {
    await expect(shopper.buyButton()).toBeEnabled();
    await shop.api.rule({ method: 'POST', path: /customers\/orders$/, delay_ms: 1500, times: 1 });
    await Promise.all([page.waitForRequest(request => /customers\/orders$/.test(new URL(request.url()).pathname)), shopper.buyButton().click()]);
    await page.reload();
    await thanks(page);
  };
  await page.goto(`${shop.merchant}/checkout?event-id=301`);
  await shopper.signIn('shopper@example.com');
  await page.getByLabel('Quantity').fill('3');
  await shopper.openStep('credit_card');
  await page.getByRole('button', { name: /4444/ }).click();
  await expect(page.locator('ov-price-descriptors')).toContainText('$135.00');
  await buyAndReload();
  await expect(page.locator('ov-bought-things')).toHaveText(/3 tickets.*Paid with MasterCard - .*4444.*\$135\.00/s);

  await chooseGiftForClara(page, shop);
  await buyAndReload();
  await expect(page.locator('ov-bought-things')).toHaveText(/\$75 eGift Card.*It's a gift for Clara \/ clara@example\.com\s*Paid with Visa.*\$75\.00/s);
});

test('who leaves before the bank has answered is thanked by the next page of the shop, also for tickets', async ({ page, shop }) => {
  const shopper = new Shopper(page, shop);
  await shopper.returnToCheckout();
  await page.goto(`${shop.merchant}/checkout?event-id=301`);
  await shopper.bill();
  await shop.api.rule({ method: 'POST', path: /customers\/orders$/, delay_ms: 1500, times: 1 });
  await Promise.all([page.waitForRequest(request => /customers\/orders$/.test(new URL(request.url()).pathname)), shopper.buyButton().click()]);
  await page.goto(shop.merchant);
  await expect(page.getByText(/Thank you! We've received your order #/)).toBeVisible();
});

test('another thing on the same page is bought anew', async ({ page, shop }) => {
  const shopper = new Shopper(page, shop);
  await page.goto(`${shop.merchant}/checkout?event-id=301`);
  await shopper.signIn('shopper@example.com');
  await page.getByLabel('Quantity').fill('3');
  await expect(page.locator('ov-price-descriptors')).toContainText('$135.00');
  const buy = (context: string, id: number) =>
    page.evaluate(`Object.assign(document.querySelector('ov-elements\\\\.checkout'), { context: '${context}', contextId: ${id} })`).then(() => undefined);
  const priced = async () => (await shop.api.requests('orders/preview')).at(-1);

  await buy('event', 306);
  await expect(page.getByText('A walk through the cellar').first()).toBeVisible();
  await expect(page.getByLabel('Quantity')).toHaveValue('1');
  await expect.poll(async () => JSON.stringify(await priced())).toMatch(/"306".*"item_quantity":"?1/);

  await buy('gift-card', 401);
  await shopper.openStep('gift_data');
  await page.getByRole('button', { name: "Yes, it's a gift" }).click();
  await page.getByLabel('Recipient Name').fill('Clara');
  await page.getByLabel('Email address').fill('clara@example.com');
  await page.keyboard.press('Tab');
  await buy('gift-card', 402);
  await expect(page.locator('[data-hook=step-header-gift_data]')).toContainText('Are you purchasing a gift to someone?');
  await shopper.buyButton().click();
  await thanks(page);
  const [order] = await ask<SentOrder[]>(page, shop, 'payments/customers/orders/sent.json');
  expect(order!.order_items[0]!.item_metadata).toMatchObject({ email: 'shopper@example.com' });
});
