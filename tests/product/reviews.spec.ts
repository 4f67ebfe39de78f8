import { expect, test } from '../rig.ts';

const PRODUCT = JSON.stringify({ id: '1001', merchants: [{ merchant_id: 101 }] });

interface ShopWindow {
  orvaliaWidget: { customerManager: { signIn(email: string, password: string, merchantId: number): Promise<unknown> } };
}

test('a shopper signs in and reviews a wine with the keyboard, and the review is still there after a reload', async ({ page, shop }) => {
  await shop.open(`
    <script src="${shop.widgetHost}/orvalia-elements.js"></script>
    ${shop.embed()}
    <ov-elements.customer-reviews-main product='${PRODUCT}'></ov-elements.customer-reviews-main>`);
  const title = page.getByRole('heading', { name: 'Community Reviews' });
  const newest = page.locator('[data-hook="single-customer-review-line"]').first();
  const submit = page.getByRole('button', { name: 'Submit' });
  await expect(title).toContainText('(37 Reviews)');

  await page.getByRole('button', { name: 'Rate this product with 5 stars' }).press('ArrowLeft');
  await expect(page.getByLabel('Product received 4 stars')).toBeVisible();
  await page.getByLabel('Add your product review here').fill('Gone before the <b>cheese</b> came.');
  await submit.press('Enter');
  await expect(page.getByLabel('Please sign in to review this product.')).toBeVisible();
  await expect(title).toContainText('(37 Reviews)');

  await page.evaluate(() => (window as unknown as ShopWindow).orvaliaWidget.customerManager.signIn('shopper@example.com', 'wine1234', 101));
  await submit.press('Enter');
  await expect(title).toContainText('(38 Reviews)');
  await page.reload();
  await expect(title).toContainText('(38 Reviews)');
  await expect(newest).toContainText('Ada M.');
  await expect(newest).toContainText('Gone before the <b>cheese</b> came.');
  await expect(newest.getByLabel('Received 4 star rating')).toBeVisible();
});
