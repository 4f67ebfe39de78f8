import { type Frame, type Page } from '@playwright/test';
import { expect, test, type Shop } from '../rig.ts';
import { signInOnPage } from './site.ts';

/** A page of the widget host beside others on the merchant's page. Says who is signed in. */
async function openFrame(page: Page, shop: Shop, name: string): Promise<Frame> {
  await page.evaluate(
    ([id, address]) => {
      const { orvaliaWidget } = window as unknown as {
        orvaliaWidget: { Iframe: (id: string) => { inject(parent: Element, src: string, noHide: boolean): void } };
      };
      orvaliaWidget.Iframe(id!).inject(document.body, address!, true);
    },
    [name, `${shop.widgetHost}/events.html?${name}`],
  );
  await expect.poll(() => page.frames().some(frame => frame.url().includes(`?${name}`))).toBe(true);
  const frame = page.frames().find(candidate => candidate.url().includes(`?${name}`))!;
  await frame.waitForFunction('window.orvaliaWidget?.utils.remote_function && document.body');
  await frame.evaluate(() => document.body.prepend(document.createElement('ov-elements.customer-login-status')));
  return frame;
}

test('every window of a page knows the same customer, and hears of each change once', async ({ page, shop }) => {
  await shop.open(`
    <script>announced = []; addEventListener('Customer_customerChanged', ({ detail }) => announced.push(detail.name ?? null))</script>
    <script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed()}`);
  await page.waitForFunction('window.orvaliaWidget?.customerManager?.customer.isReady');
  const early = await openFrame(page, shop, 'early');
  await expect(early.getByText('Login/Sign Up')).toBeVisible();

  await page.evaluate(`void (async () => {
    const { customerManager } = orvaliaWidget;
    await customerManager.afterCustomerSignIn(await customerManager.signIn('shopper@example.com', 'wine1234', 101));
  })()`);
  await expect(early.getByText('Hi, Ada Merlot')).toBeVisible();
  const late = await openFrame(page, shop, 'late');
  await expect(late.getByText('Hi, Ada Merlot')).toBeVisible();

  // The profile's frame tells in this way that somebody else has signed in there.
  await late.evaluate(
    `orvaliaWidget.utils.remote_function.call('Customer_CustomerChanged', { sarvikCustomer: true, id: 9, customer_id: 7002, name: 'Bruno Keller' })`,
  );
  await expect(early.getByText('Hi, Bruno Keller')).toBeVisible();
  expect(await early.evaluate(`orvaliaWidget.utils.remote_function.call('Customer_getCustomer')`)).toMatchObject({ customer_id: 7002, name: 'Bruno Keller' });
  expect(await page.evaluate('announced')).toEqual([null, 'Ada Merlot', 'Bruno Keller']);
});

test('what a panel reports late signs nobody out', async ({ page, shop }) => {
  await page.goto(shop.oneLineShop);
  await page.locator('#orvalia-cart-button').click();
  await expect(page.frameLocator('#orvalia-cart-iframe').getByText('Cart is empty')).toBeVisible();
  await signInOnPage(page);
  // The account's panel does so on a slow phone, after the sign-in.
  const customer = () => page.evaluate('orvaliaWidget.customerManager.customer.name');
  await page.evaluate(`announced = []; addEventListener('Customer_customerChanged', ({ detail }) => announced.push(detail.name ?? null))`);
  await page.evaluate(`orvaliaWidget.utils.remote_function.call('CustomerProfile_customerChanged', null, true)`);
  await page.waitForTimeout(1000);
  expect([await customer(), await page.evaluate('announced')]).toEqual(['Ada Merlot', []]);

  // The merchant's page itself has the last word on who has signed in there.
  const signIn = { api_key: shop.api.key, email: 'new@example.com', password: 'wine1234' };
  await page.request.post(`${shop.apiHost}/api/v1/users/customer/sign_in.json`, { data: signIn });
  await page.evaluate(`orvaliaWidget.cart.customerChanged({ id: 7002, name: 'Bruno Keller', email: 'bruno@example.com' })`);
  await expect.poll(customer).toBe('Bruno Keller');
  await page.waitForTimeout(1000);
  expect(await page.evaluate('announced')).toEqual(['Bruno Keller']);
});
