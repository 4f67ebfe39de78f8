/** What the next person at the same browser finds, with "Back" and on pages that were left open. */
import { type Page } from '@playwright/test';
import { requireChromium } from '../../tools/chromium.ts';
import { Shopper } from '../checkout/shopper.ts';
import { expect, test, type Shop } from '../rig.ts';
import { signInByEmail, signInOnPage } from './site.ts';

// Playwright keeps browsers from doing what this is about.
test.use({ launchOptions: { executablePath: requireChromium(), ignoreDefaultArgs: ['--disable-back-forward-cache'] } });

test.beforeEach(async ({ page }) => {
  await page.addInitScript(() => addEventListener('pageshow', ({ persisted }) => (document.documentElement.dataset['broughtBack'] = String(persisted))));
});

async function goOnAndBack(page: Page, { merchant }: Shop, act?: () => Promise<void>): Promise<void> {
  // What comes for a page that is left may make the browser give it up. Some frames never rest.
  await page.waitForLoadState('networkidle', { timeout: 5000 }).catch(() => undefined);
  await page.evaluate(address => window.location.assign(address), `${merchant}/visit`);
  await page.waitForURL('**/visit');
  await act?.();
  await page.goBack({ waitUntil: 'commit' });
  await expect(page.locator('html')).toHaveAttribute('data-brought-back', 'true');
}

async function signOut(page: Page): Promise<void> {
  await page.waitForFunction('window.orvaliaWidget?.customerManager?.loggedIn');
  await page.evaluate('orvaliaWidget.customerManager.signOut().then(() => orvaliaWidget.customerManager.afterCustomerSignOut())');
}

test('"Back" after a sign-out shows nothing of the customer, however slow the server is', async ({ page, shop }) => {
  await page.goto(shop.merchant);
  await signInOnPage(page);
  for (const [place, address] of [
    ['/shop/product/1003/chianti', '225 W 83rd St'],
    ['/profile?section=addresses', '77 Sands St'],
  ] as const) {
    await page.goto(shop.merchant + place);
    await expect(page.locator('main')).toContainText(address);
    await goOnAndBack(page, shop, async () => {
      await signOut(page);
      await shop.api.rule({ path: 'current.json', delay_ms: 60_000 });
    });
    await expect(page.locator('body')).not.toContainText(/225 W 83rd|77 Sands|Ada Merlot/, { timeout: 3000 });
    await shop.api.clearRules();
    await signInOnPage(page);
  }
});

test('"Back" passes a sign-in over that has done its work, and one that was left has no password', async ({ page, shop }) => {
  await page.goto(`${shop.merchant}/elements`);
  await page.getByRole('link', { name: 'Login/Sign Up' }).click();
  await page.getByRole('button', { name: 'Continue with Email' }).click();
  await page.getByLabel('Email', { exact: true }).fill('shopper@example.com');
  await page.keyboard.press('Enter');
  await page.getByLabel('Password').fill('wine1234');
  await goOnAndBack(page, shop);
  await expect(page.getByLabel('Password')).toHaveValue('');
  await page.getByRole('button', { name: 'Sign In' }).click();
  await expect(page.getByRole('alert')).toHaveText('The email or password is not correct.');

  await page.getByRole('button', { name: 'Go Back' }).click();
  await page.getByRole('button', { name: 'Continue with Email' }).click();
  await signInByEmail(page, 'shopper@example.com');
  await expect(page.getByText('Hi, Ada Merlot')).toBeVisible();
  await page.goBack({ waitUntil: 'commit' });
  await expect(page).toHaveURL(/\/elements$/);
  await expect(page.getByText('Hi, Ada Merlot')).toBeVisible();
});

test('a panel that is closed, and a page that is left, keep neither password nor card', async ({ page, shop }) => {
  await page.goto(shop.cornerShop);
  const openAccount = () => page.getByRole('button', { name: 'Customer Profile' }).click();
  await openAccount();
  const account = page.frameLocator('#orvalia-customer-profile-iframe');
  await account.getByRole('button', { name: 'Continue with Email' }).click();
  await account.getByLabel('login-email').fill('shopper@example.com');
  await page.keyboard.press('Enter');
  const password = account.getByLabel('login-password');
  await password.fill('wine1234');
  await account.getByRole('button', { name: 'Close' }).click();
  await openAccount();
  await expect(password).toHaveValue('');

  await page.goto(shop.merchant);
  await signInOnPage(page);
  await page.goto(`${shop.merchant}/profile?section=billing&sub_section=payment_methods`);
  await page.getByRole('button', { name: 'Add' }).first().click();
  const number = page.frameLocator('iframe[src*="kind=number"]').getByRole('textbox');
  await number.fill('4111111111111111');
  await goOnAndBack(page, shop);
  await expect(number).toHaveValue('');
  // It takes another one.
  await new Shopper(page, shop).fillCard('4000056655665556');
  await expect(page.locator('main')).toContainText('5556');
});

test('nor does a screen of the phone app', async ({ page, shop }) => {
  const isOfAge = page.getByRole('button', { name: 'Yes', exact: true });
  await page.addLocatorHandler(isOfAge, () => isOfAge.click());
  await shop.openApp();
  const open = async (name: string) => {
    await page.getByRole('button', { name: 'side-menu-button' }).click();
    await page.locator('ov-side-menu').getByText(name, { exact: true }).click();
  };
  await open('Order History');
  await page.getByRole('button', { name: 'Log In' }).click();
  await page.getByText('Continue with Email').click();
  await page.getByLabel('login-email', { exact: true }).fill('shopper@example.com');
  await page.keyboard.press('Enter');
  const password = page.getByLabel('login-password', { exact: true });
  await password.fill('wine1234');
  await open('Recipes');
  await expect(password).toBeHidden();
  await page.goBack();
  await expect(password).toBeVisible();
  await expect(password).toHaveValue('');
});

test('a page that is left open lets go of who signs out in another tab', async ({ page, shop, context }) => {
  await new Shopper(page, shop).returnToCheckout();
  await page.getByRole('button', { name: /Deliver it to me/ }).click();
  await new Shopper(page, shop).openStep('gift_data');
  await page.getByRole('button', { name: "Yes, it's a gift" }).click();
  await page.getByLabel('Recipient Name').fill('Clara');
  await page.getByLabel('Recipient Name').blur();
  const bottle = await context.newPage();
  await bottle.goto(`${shop.merchant}/shop/product/1003/chianti`);
  const basis = bottle.locator('[data-hook=location-info]');
  await expect(basis).toContainText('225 W 83rd St');

  const tab = await context.newPage();
  await tab.goto(shop.merchant);
  await signOut(tab);
  await expect(basis).toContainText('New York 10024 US');
  await expect(bottle.locator('body')).not.toContainText('225 W 83rd');
  await expect(page.getByRole('button', { name: 'Continue with Email' })).toBeVisible();
  await expect(page.locator('body')).not.toContainText(/Clara|225 W 83rd|Ada Merlot/);
  expect(await page.evaluate(() => JSON.stringify({ ...sessionStorage }))).not.toContain('Clara');
});
