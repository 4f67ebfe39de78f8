/** What a screen asks and is never answered ends in words, and the shopper can go on. */
import { signInByEmail } from '../account/site.ts';
import { expect, test } from '../rig.ts';

const SILENCE = { delay_ms: 600_000 };
const NO_ANSWER = 'The shop does not answer. Please check your connection and try again.';

test.beforeEach(({ page }) => page.clock.install());

test('a sign-in', async ({ page, shop }) => {
  await page.goto(`${shop.merchant}/profile`);
  await page.getByRole('button', { name: 'Continue with Email' }).click();
  await shop.api.rule({ path: 'sign_in.json', ...SILENCE, times: 1 });
  await signInByEmail(page, 'shopper@example.com');
  await expect.poll(() => shop.api.requests('sign_in.json')).toHaveLength(1);
  await page.clock.fastForward(20_000);
  await expect(page.getByText(NO_ANSWER)).toBeVisible();
  await page.getByLabel('Password').press('Enter');
  await expect(page.getByText('Logged in as')).toBeVisible();
});

test('a form', async ({ page, shop }) => {
  await shop.api.rule({ path: 'forms/party', ...SILENCE, times: 1 });
  await page.goto(`${shop.merchant}/plan-your-party`);
  await expect.poll(() => shop.api.requests('forms/party')).toHaveLength(1);
  await page.clock.fastForward(20_000);
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByLabel('Your name')).toBeVisible();
});

for (const { path, empty } of [
  { path: 'cart', empty: 'Cart is empty' },
  { path: 'checkout', empty: 'Please add products to your cart' },
]) {
  test(`the cart, on /${path}`, async ({ page, shop }) => {
    await shop.api.rule({ path: 'cart/customer', body: { result: 4, description: 'No cart for now' } });
    await page.goto(`${shop.merchant}/${path}`);
    await expect(page.getByText('Your cart could not be loaded.')).toBeVisible();
    // The page looks again by itself, soon after each refusal of the load. Then it waits for the shopper.
    let asked = 0;
    const hasStopped = async () => asked === (asked = (await shop.api.requests('cart/customer')).length);
    await expect.poll(hasStopped, { intervals: [3000] }).toBe(true);
    await shop.api.clearRules();
    await page.getByRole('button', { name: 'Try again' }).click();
    await expect(page.getByText(empty)).toBeVisible();
  });
}

test('who is signed in, and what the site has set up', async ({ page, shop }) => {
  await shop.api.rule({ path: 'customer/current.json', ...SILENCE, times: 1 });
  await page.goto(`${shop.merchant}/profile`);
  await expect.poll(() => shop.api.requests('customer/current.json')).toHaveLength(1);
  await page.clock.fastForward(20_000);
  const unknown = page.getByText('We could not find out whether you are signed in.');
  await expect(unknown).toBeVisible();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(unknown).toBeHidden();

  await shop.api.rule({ path: 'web_data', ...SILENCE, times: 1 });
  await page.reload();
  await expect.poll(() => shop.api.requests('web_data')).toHaveLength(2);
  await page.clock.fastForward(20_000);
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('button', { name: 'Continue with Email' })).toBeVisible();
});
