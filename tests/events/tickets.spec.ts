import { expect, test } from '../rig.ts';

test('the panels beside a shop sell tickets, show them, and know an order that was placed meanwhile', async ({ page, shop }) => {
  await shop.open(
    `<script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed({ onReady: "new orvaliaWidget.Storefront(document.getElementById('shop'), { webId: 'demo' }).deploy()" })}<div id="shop"></div>`,
    '/?event-id=301',
  );
  const events = page.frameLocator('#orvalia-events-iframe');
  await events.getByRole('button', { name: 'Get Tickets ($45.00)' }).click();
  await events.getByText('Continue with Email').click();
  await events.getByLabel('login-email', { exact: true }).fill('shopper@example.com');
  await page.keyboard.press('Enter');
  await events.getByLabel('login-password', { exact: true }).fill('wine1234');
  await page.keyboard.press('Enter');
  const checkout = events.getByRole('dialog', { name: 'Checkout' });
  await checkout.getByLabel('Quantity of Burgundy by the glass').selectOption('2');
  await expect(checkout).toContainText('$90.00');
  await checkout.getByRole('button', { name: 'confirm-purchase' }).click();
  await checkout.getByRole('button', { name: 'OK' }).click();
  await expect(events.getByRole('button', { name: 'View Your Tickets' })).toBeVisible();
  await expect(events.getByRole('button', { name: /Get Tickets/ })).toBeHidden();

  const orders = page.frameLocator('#orvalia-order-history-iframe').locator('[data-hook=order-history-card]');
  await page.evaluate('orvaliaWidget.eventsContainer.close(); orvaliaWidget.orderHistoryContainer.open(true)');
  await expect(orders.first()).toBeVisible();
  const asked = async () => (await shop.api.requests('order_history')).length;
  const before = await asked();
  await page.evaluate('orvaliaWidget.orderHistoryContainer.close(); orvaliaWidget.orderHistoryContainer.open(true)');
  await expect.poll(asked).toBeGreaterThan(before);
  await expect(orders.first()).toBeVisible();
});
