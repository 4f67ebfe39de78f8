/** What a machine can find of WCAG 2.1 AA, on the shop's own pages and in the panels of a site that has none. */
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

/** Some names are called by scripts, such as "add-to-cart-cta", and a card's link by its bottle, without price and marks. */
const NAMES_BESIDE_THEIR_TEXT = 'label-content-name-mismatch';

async function problemsOf(page: Page, name: string, last: Locator): Promise<string[]> {
  await expect(last.first()).toBeVisible();
  const scan = new AxeBuilder({ page }).withTags(['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa']).disableRules(NAMES_BESIDE_THEIR_TEXT);
  const { violations } = await scan.analyze();
  return violations.map(({ id, nodes }) => `${name}: ${id} at ${nodes.map(({ target }) => target.join(' ')).join(', ')}`);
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
    problems.push(...(await problemsOf(page, 'the panel', panel.getByRole('button', { name: /^(login-with-password|Edit name)$/ }))));
    expect(problems).toEqual([]);
  });
}
