import { requireChromium } from '../../tools/chromium.ts';
import { Shopper } from '../checkout/shopper.ts';
import { expect, test } from '../rig.ts';

// Playwright keeps browsers from doing what this is about.
test.use({ launchOptions: { executablePath: requireChromium(), ignoreDefaultArgs: ['--disable-back-forward-cache'] } });

test('"Back" brings a page as it was, and then with the cart and the customer of now', async ({ page, shop }) => {
  await page.addInitScript(() => addEventListener('pageshow', ({ persisted }) => (document.documentElement.dataset['broughtBack'] = String(persisted))));
  await new Shopper(page, shop).returnToCheckout();
  await page.goto(`${shop.merchant}/cart`);
  await expect(page.getByText('Logged in as')).toBeVisible();
  await page.getByRole('link', { name: 'Continue Shopping' }).click();
  await page.waitForURL(`${shop.merchant}/`);
  await page.waitForFunction('orvaliaWidget.cartManager?.isCartReady && orvaliaWidget.customerManager.loggedIn');
  await page.evaluate('orvaliaWidget.customerManager.signOut().then(() => orvaliaWidget.customerManager.afterCustomerSignOut())');

  await page.goBack({ waitUntil: 'commit' });
  await expect(page.locator('html')).toHaveAttribute('data-brought-back', 'true');
  await expect(page.getByText('Cart is empty')).toBeVisible();
  await expect(page.getByText('Logged in as')).toBeHidden();
});
