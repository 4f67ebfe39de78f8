import { expect, test } from '../rig.ts';
import { openSection, PHONE, signInByEmail } from './site.ts';

test.beforeEach(async ({ page, shop }) => void (await page.goto(`${shop.merchant}/wholesale`)));

for (const viewport of [undefined, PHONE]) {
  test.describe(viewport ? `at ${viewport.width} px` : 'on a desk', () => {
    if (viewport) test.use({ viewport });

    test('the owner of a wine bar signs in, adds a buyer and sees terms and orders', async ({ page, shop }) => {
      await page.goto(`${shop.merchant}/login`);
      await page.getByRole('button', { name: "I'm a Customer" }).click();
      await expect(page.getByRole('heading', { name: 'Login / Signup as a customer' })).toBeVisible();
      await signInByEmail(page, 'owner@example.com');
      await expect(page).toHaveURL(`${shop.merchant}/`);

      await page.locator('[data-hook=ov-customer-profile-icon-loggedin]').click();
      await expect(page.getByText('Customer / Osteria Lupo')).toBeVisible();
      await page.getByRole('link', { name: 'Account Details' }).click();
      await expect(page.getByText('Osteria Lupo / Teo Lupo / owner@example.com')).toBeVisible();
      await expect(page.locator('[data-hook=account-details]')).toContainText('Credit Limit$15,000.00');

      await openSection(page, 'users');
      await page.getByRole('button', { name: 'Add a user' }).click();
      await expect(page.getByLabel('User Email')).toBeFocused();
      await page.keyboard.press('Enter');
      await expect(page.getByText('You must enter an email address')).toBeVisible();
      await page.keyboard.type('pia@example.com');
      await page.keyboard.press('Enter');
      await expect(page.getByText('User was added successfully')).toBeVisible();
      await page.getByRole('link', { name: 'pia@example.com' }).click();
      await expect(page.getByLabel('Email *')).toHaveValue('pia@example.com');
      const rename = async (name: string) => {
        await page.getByLabel('Name *').fill(name);
        await page.getByRole('button', { name: 'Save Changes' }).click();
        await expect.poll(async () => (await shop.api.requests('/users/')).at(-1)?.body).toMatchObject({ entity_params: { name } });
      };
      // The answer comes when the list is there again.
      await shop.api.rule({ path: '/users/', delay_ms: 1000, times: 1 });
      await rename('Pia');
      await page.goBack();
      await expect(page.locator('[data-hook=user-row]')).toHaveCount(4);
      await page.getByRole('link', { name: 'Pia', exact: true }).click();
      // A change can be taken back.
      await rename('Pia Sole');
      await rename('Pia');
      await page.goBack();
      await expect(page.getByRole('link', { name: 'Pia', exact: true })).toBeVisible();

      await openSection(page, 'my_lists');
      await expect(page.getByRole('link', { name: 'Favorites' })).toBeVisible();
      await page.locator('[data-hook=menu-item-order_history]').click();
      await page
        .getByRole('link', { name: /View Order/ })
        .first()
        .click();
      await expect(page.getByText('Payment terms: Net 30')).toBeVisible();
    });
  });
}

test('a bar that the distributor does not know proves itself with its license', async ({ page, shop }) => {
  await page.goto(`${shop.merchant}/login`);
  await page.getByRole('button', { name: "I'm a Customer" }).click();
  await signInByEmail(page, 'newbar@example.com');
  const license = page.getByLabel('Liquor License Number *');
  await license.fill('A-1');
  await page.getByRole('button', { name: 'Next' }).click();
  expect(await license.evaluate((field: HTMLInputElement) => field.validity.patternMismatch)).toBe(true);
  expect(await shop.api.requests('wholesale_link_creation')).toHaveLength(0);
  await license.fill('1200902');
  await shop.api.rule({ path: 'users/current_user', delay_ms: 1500, times: 1 });
  await page.keyboard.press('Enter');
  await expect(page.getByText('Your account is linked.')).toBeVisible();
  await expect(page).toHaveURL(`${shop.merchant}/`);
});

test('the owner of a wine bar chooses a new password, and the token of the link is told to nobody', async ({ page, shop }) => {
  await page.goto(`${shop.merchant}/login`);
  await page.getByRole('button', { name: "I'm a Customer" }).click();
  await page.getByLabel('Email', { exact: true }).fill('owner@example.com');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Reset Password' }).click();
  await page.getByLabel('Email *').fill('owner@example.com');
  await page.getByRole('button', { name: 'reset password' }).click();
  await expect.poll(() => shop.api.messages()).toHaveLength(1);
  const link = /http\S+/.exec((await shop.api.messages())[0]!)![0];
  const token = new URL(link).searchParams.get('token')!;

  await page.goto(link);
  await expect(page).toHaveURL(`${shop.merchant}/reset-password?user_type=merchant_app_user`);
  const told: string[] = [];
  page.on('request', request => told.push(`${request.url()} ${request.headers()['referer']} ${request.postData()}`));
  // A phone does this after a look at another app.
  await page.reload();
  await page.getByLabel('New Password *', { exact: true }).fill('cellar-4');
  await page.getByLabel('Confirm New Password *').fill('cellar-4');
  expect(told.join('\n')).not.toContain(token);
  await page.keyboard.press('Enter');
  await expect(page.getByText('Your password changed successfully.')).toBeVisible();
});
