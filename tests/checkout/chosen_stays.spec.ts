/** What a shopper has chosen is what is ordered, or he is asked again; and what he has to know of an order outlives the screen. */
import { type Page } from '@playwright/test';
import { CartPanel, CheckoutPage, PhoneApp } from '../random_shopper/checkouts.ts';
import { hourOf, readChoices } from '../random_shopper/screen.ts';
import { endSession, signInAgain } from '../account/site.ts';
import { expect, test, type Shop } from '../rig.ts';
import { letPass, ORDERS, Shopper } from './shopper.ts';

interface Ordered {
  delivery_window: { start: string };
  payment_method: { last_4: string };
}

interface Hours {
  start: string;
  end: string;
}

async function hoursOf(page: Page, { api, apiHost }: Shop): Promise<Hours[]> {
  const answer = await page.request.get(`${apiHost}/api/v1/transactions/pickup_days.json?api_key=${api.key}&merchant_id=101`);
  return ((await answer.json()) as { data: Hours[] }).data;
}

for (const [place, Checkout] of Object.entries({ page: CheckoutPage, panel: CartPanel, app: PhoneApp })) {
  const open = async (page: Page, shop: Shop) => {
    const shopper = new Shopper(page, shop);
    await shopper.returnToCheckout();
    const checkout = new Checkout(page, shop);
    await checkout.open();
    await checkout.buyButton.waitFor();
    await checkout.pickUp();
    await expect(checkout.buyButton).toBeEnabled();
    return { checkout, shopper };
  };

  test(`${place}: a card stays chosen while its shopper looks around, and hours that are gone are asked for again`, async ({ page, shop }) => {
    const [first, wanted, later] = (await hoursOf(page, shop)).slice(5) as [Hours, Hours, Hours];
    const offer = (...hours: Hours[]) => shop.api.rule({ path: 'transactions/pickup_days', body: { result: 0, data: hours } });
    await offer(first, wanted);
    const { checkout, shopper } = await open(page, shop);
    await expect(async () => {
      await checkout.payWith('4444');
      await checkout.comeLater();
      const choices = await readChoices(checkout);
      for (const choice of [/4444/, hourOf(wanted.start)]) expect(choices).toMatch(choice);
      // The list of hours may still be there.
      await expect(checkout.buyButton).toBeEnabled({ timeout: 2000 });
    }).toPass();
    await checkout.leave();
    await shop.api.clearRules();
    await offer(later);
    await checkout.open();
    await checkout.pickUp();
    await expect(checkout.place.getByText('The store doesn’t offer the time that you had chosen any more.')).toBeVisible();
    await checkout.buyButton.click({ force: true });
    await expect(async () => {
      await checkout.comeLater();
      expect(await readChoices(checkout)).toMatch(hourOf(later.start));
      await expect(checkout.buyButton).toBeEnabled({ timeout: 2000 });
    }).toPass();
    await checkout.buyButton.click();
    await expect(checkout.thanks.first()).toBeVisible();
    const [order] = (await shopper.orders()) as unknown as Ordered[];
    expect(order).toMatchObject({ delivery_window: later, payment_method: { last_4: '4444' } });
  });

  test(`${place}: the warning about an order of unknown fate outlives the cart that it has emptied`, async ({ page, shop }) => {
    const { checkout, shopper } = await open(page, shop);
    const { length } = await shopper.orders();
    await shop.api.rule({ path: 'order_history', status: 500 });
    await page.route(ORDERS, async route => {
      await letPass(route);
      await route.abort('connectionreset');
    });
    await checkout.buyButton.click();
    const warning = checkout.place.getByText(/Your order may have reached the store/);
    await expect(warning.first()).toBeVisible({ timeout: 30_000 });
    await page.evaluate('orvaliaWidget.cartManager.readAgain()');
    await expect.poll(() => page.evaluate('orvaliaWidget.cartManager.getCart().numberOfProducts()')).toBe(0);
    // The payment gives way to the empty cart.
    await expect(checkout.buyButton.and(checkout.place.locator(':enabled'))).toHaveCount(0);
    await expect(warning.first()).toBeVisible({ timeout: 30_000 });
    await shop.api.clearRules();
    expect(await shopper.orders()).toHaveLength(length + 1);
  });

  test(`${place}: a bottle that was taken out after the session had run out isn't bought`, async ({ page, shop }) => {
    const { checkout, shopper } = await open(page, shop);
    await endSession(page, shop);
    await page.evaluate(`(() => {
      const { cartManager } = orvaliaWidget;
      cartManager.removeFromCart({ product: cartManager.getCart().getProductsList().find(({ quantity }) => quantity === 1) });
    })()`);
    await expect.poll(() => page.evaluate('orvaliaWidget.cartManager.getCart().isSaving')).toBe(false);
    await signInAgain(page);
    await expect(checkout.buyButton).toBeEnabled();
    await checkout.buyButton.click();
    await expect(checkout.thanks.first()).toBeVisible();
    expect((await shopper.orders())[0]!.single_product_orders.map(({ quantity }) => quantity)).toEqual([2]);
  });
}
