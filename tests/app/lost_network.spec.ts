import { ORDERS } from '../checkout/shopper.ts';
import { expect, test } from '../rig.ts';
import { comeForBottle } from './pick_store.ts';
import { putOnPhone } from './stand_in_phone.ts';

test('an order that was on its way when the network went is thanked for when the app is back', async ({ page, shop }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  const phone = await putOnPhone(page);
  await shop.openApp();
  await comeForBottle(page);
  await page.getByRole('button', { name: /^Cart, 1/ }).click();
  await page.getByRole('button', { name: 'Proceed to Checkout' }).click();
  await page.getByRole('button', { name: 'Select order type pick_up' }).click();
  await shop.api.rule({ method: 'POST', path: ORDERS, delay_ms: 1500 });
  const sent = page.waitForRequest(request => ORDERS.test(new URL(request.url()).pathname));
  await page.getByRole('button', { name: 'Place Order' }).click();
  await sent;
  await phone.loseNetwork();
  await expect(page.getByText('You are offline')).toBeVisible();
  await phone.findNetwork();
  await expect(page.getByText('We’ve received your order.')).toBeVisible();
  await expect(page.getByText('fulfilled by Hearth & Vine Upper West Side')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Cart', exact: true })).toBeVisible();
});
