import { chooseOrderType, panelOf, visitWithBottles } from '../cart_panel/panels.ts';
import { Shopper } from '../checkout/shopper.ts';
import { expect, test } from '../rig.ts';

interface Services {
  /** The site tag's queue, and the pixel's: both services take over what waits there when their scripts arrive. */
  dataLayer?: ArrayLike<unknown>[];
  fbq?: { queue: ArrayLike<unknown>[] };
  orvaliaWidget: { analyticsManager: { addGoogleTrackers(ids: string[]): void; addFacebookPixels(ids: string[]): void; trackView(title: string): void } };
}

test('reports reach the services on a page that brings neither of their scripts', async ({ page, shop }) => {
  await shop.open(`<script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed()}`);
  await expect(page.locator('html')).toHaveAttribute('data-ready', 'true');
  const sent = await page.evaluate(() => {
    const { orvaliaWidget, dataLayer, fbq } = window as unknown as Services;
    orvaliaWidget.analyticsManager.trackView('Wines');
    orvaliaWidget.analyticsManager.addGoogleTrackers(['G-1']);
    orvaliaWidget.analyticsManager.addFacebookPixels(['F-1']);
    return [dataLayer!, fbq!.queue].map(queue => queue.map(command => Array.from(command).slice(0, 2)));
  });
  expect(sent).toEqual([
    [
      ['js', expect.anything()],
      ['config', 'G-1'],
      ['event', 'page_view'],
    ],
    [
      ['init', 'F-1'],
      ['track', 'PageView'],
    ],
  ]);
});

test('an order from the panel reaches the accounts of a merchant whose pages are all his own, as one conversion', async ({ page, shop }) => {
  const { data } = (await (await page.request.get(`${shop.apiHost}/api/v1/web_data/ninth-and-fern.json?api_key=${shop.api.key}`)).json()) as { data: object };
  const accounts = {
    analytics: { facebook_pixel_ids: ['42'] },
    google_ads: { sales_conversion_tracker_id: 'AW-1', sales_conversion_send_to: 'AW-1/order' },
  };
  await shop.api.rule({ path: 'web_data', body: { result: 0, data: { ...data, ...accounts } } });
  await page.addInitScript('tracked = []; gtag = fbq = (...command) => tracked.push(command);');
  await visitWithBottles(page, shop);
  await page.evaluate(`(async () => {
    const { customerManager } = orvaliaWidget;
    await customerManager.afterCustomerSignIn(await customerManager.signIn('shopper@example.com', 'wine1234', 101));
  })()`);
  await page.getByRole('button', { name: 'Shopping Cart' }).click();
  await panelOf(page).getByRole('button', { name: 'Proceed to Checkout' }).click();
  await chooseOrderType(panelOf(page), 'pick_up');
  await panelOf(page).getByRole('button', { name: 'Place Order' }).click();

  const sales = () => page.evaluate(`tracked.filter(([, ...command]) => command.some(part => part === 'conversion' || part === 'Purchase'))`);
  await expect.poll(sales).toHaveLength(2);
  const { id, total_amount: value } = (await new Shopper(page, shop).orders())[0]!;
  expect(await sales()).toEqual([
    ['event', 'conversion', { send_to: 'AW-1/order', value, currency: 'USD', transaction_id: id }],
    ['trackSingle', '42', 'Purchase', expect.objectContaining({ value, currency: 'USD', num_items: 3 })],
  ]);
});

test('a case put into the cart is reported by its name', async ({ page, shop }) => {
  await page.addInitScript('tracked = []; gtag = (...command) => tracked.push(command);');
  await page.goto(`${shop.cornerShop}/shop/product/1003/chianti`);
  await page.getByRole('button', { name: /^Add(ed)? a Case/ }).click();
  await page.evaluate(`orvaliaWidget.analyticsManager.addGoogleTrackers(['G-1'])`);
  const cases = () => page.evaluate(`tracked.filter(([, , fields]) => fields?.event_category === 'Cart').map(([, name]) => name)`);
  await expect.poll(cases).toContain('addCaseToCart');
});
