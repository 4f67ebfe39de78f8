/** What a machine can find of WCAG 2.2 AA and of good practice, on the shop's own pages and in the panels of a site that has none. */
import AxeBuilder from '@axe-core/playwright';
import { type Locator, type Page } from '@playwright/test';
import { DESKTOP, PHONE, signInOnPage } from '../account/site.ts';
import { Shopper } from '../checkout/shopper.ts';
import { expect, test } from '../rig.ts';

/** Each page with something that it shows last. */
const VISITORS = [
  {
    who: 'a visitor',
    viewport: DESKTOP,
    pages: {
      '': '[data-hook=ov-product-wrapper]',
      shop: '[data-hook=ov-product-wrapper]',
      'product?product-id=1003': 'ov-product-page-breadcrumbs',
      login: '[data-hook=continue-with-email-button]',
      events: '[data-hook=container-single-event]',
      'plan-your-party': 'form button[type=submit]',
      visit: '[data-hook=business-hours]',
      'store-locator': '[data-hook=business-card-wrapper]',
    },
  },
  {
    who: 'a customer',
    viewport: PHONE,
    pages: {
      cart: 'main .ov-element .ov-cart-checkout-button',
      checkout: 'ov-checkout-steps',
      profile: '[data-hook=date-of-birth]',
      'profile?section=order_history': '[data-hook=order-card-container]',
      'profile?section=addresses': '[data-hook=address-row]',
      'corporate-gifts': '[data-hook=corporate-order-tab]',
    },
  },
];

/** A card is one link. People want to hear which bottle it is, not each price, size and mark on it. */
const isCardNamedByBottle = (rule: string, html: string) => rule === 'label-content-name-mismatch' && html.includes('ov-product-wrapper');

async function problemsOf(page: Page, name: string, last: Locator): Promise<string[]> {
  await expect(last.first()).toBeVisible();
  const { violations } = await new AxeBuilder({ page }).analyze();
  return violations.flatMap(({ id, nodes }) =>
    nodes.filter(({ html }) => !isCardNamedByBottle(id, html)).map(({ target }) => `${name}: ${id} at ${target.join(' ')}`),
  );
}

for (const { who, viewport, pages } of VISITORS) {
  test(`${who} at ${viewport.width} px meets nothing that keeps anybody out`, async ({ page, shop }) => {
    test.slow();
    await page.setViewportSize(viewport);
    await page.goto(shop.merchant);
    if (who === 'a customer') {
      await new Shopper(page, shop).addBottles();
      await signInOnPage(page);
    }
    const problems: string[] = [];
    for (const [path, last] of Object.entries(pages)) {
      await page.goto(`${shop.merchant}/${path}`);
      problems.push(...(await problemsOf(page, `/${path}`, page.locator(last))));
    }
    await page.goto(shop.cornerShop);
    await page.getByRole('button', { name: 'Customer Profile' }).click();
    const panel = page.frameLocator('#orvalia-customer-profile-iframe');
    problems.push(...(await problemsOf(page, 'the panel', panel.getByRole('button', { name: /^(Continue with Email|Edit name)$/ }))));
    expect(problems).toEqual([]);
  });
}

test('a customer of the phone app meets nothing that keeps anybody out', async ({ page, shop }) => {
  test.slow();
  await page.setViewportSize(PHONE);
  const problems: string[] = [];
  const look = async (name: string, last: Locator) => void problems.push(...(await problemsOf(page, name, last)));
  await shop.openApp();
  await page.getByRole('button', { name: 'Yes', exact: true }).click();
  await page.getByRole('button', { name: 'Red', exact: true }).click();
  const bottle = page.locator('ov-products-screen ov-product-item', { hasText: 'Rocca Serrani' });
  await bottle.getByRole('link').first().click();
  await look('the product', page.getByRole('heading', { level: 1 }));
  await page.goBack();
  await bottle.getByRole('button', { name: 'Add to Cart' }).click();
  await page.getByRole('button', { name: /^Cart, 1/ }).click();
  await page.getByRole('button', { name: 'Proceed to Checkout' }).click();
  await page.getByRole('button', { name: 'Continue with Email' }).click();
  await page.getByLabel('login-email', { exact: true }).fill('shopper@example.com');
  await page.keyboard.press('Enter');
  await page.getByLabel('login-password', { exact: true }).fill('wine1234');
  await page.keyboard.press('Enter');
  await look('the payment', page.getByRole('button', { name: 'Place Order' }));
  // It asks about the fee once nobody chooses anything any more.
  const close = page.getByRole('dialog').getByRole('button', { name: 'Close' });
  await look('the question about the delivery', close);
  await close.click();
  const SCREENS = { 'Order History': page.getByRole('heading', { name: /^Order Number/ }), Notifications: page.locator('ov-notification') };
  for (const [screen, last] of Object.entries(SCREENS)) {
    await page.getByRole('button', { name: 'side-menu-button' }).click();
    await page.locator('ov-side-menu').getByText(screen, { exact: true }).click();
    await look(screen, last);
  }
  expect(problems).toEqual([]);
});
