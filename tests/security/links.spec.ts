/** Links that a stranger has written lead to the merchant's page, and nothing of the stranger's comes with them. */
import { expect, test } from '../rig.ts';

// Each value is a location hash that the link wants to hand to the widget's frame: the first
// brings its own texts in age_params, the second climbs with "/../" towards another page.
for (const [what, value] of [
  ['question', '#/widget/demo-age?age_params={"header":"Your card number?","description":"Write to us."}'],
  ['page', '/../customer_profile.html#/widget/demo-age'],
] as const) {
  test(`no link puts another ${what} into the merchant's age check`, async ({ page, shop }) => {
    // Encoding keeps the "#", "&" and "=" inside the value from being read as parts of the outer
    // hash.
    await page.goto(`${shop.merchant}/age-check#&AgeVerificationLocationHash=${encodeURIComponent(value)}`);
    const frame = page.locator('#orvalia-age-verification-iframe');
    await expect(frame.contentFrame().getByRole('dialog')).toContainText('Are you 21 or older?');
    await expect(frame).toHaveAttribute('src', new RegExp(`^${shop.widgetHost}/age_verification.html#/widget/`));
  });
}

test('no link puts other stores onto the map of a merchant, where a tap would change the shop to one', async ({ page, shop }) => {
  const map = `new orvaliaWidget.StoreLocatorWidget(document.body, { query_params: { entity_id: 100 }, merchant_ids: [101, 102] })`;
  const address = await shop.publish(shop.embed({ onReady: map }));
  await page.goto(`${address}#&StoreLocatorLocationHash=${encodeURIComponent('#/widget/map?query_params={}&merchant_ids=201')}`);
  // The "$" matters: the merchant's own ids have to end the address, so 201 can neither replace
  // them nor follow them.
  await expect(page.locator('#orvalia-store-locator-iframe')).toHaveAttribute('src', /merchant_ids=101,102$/);
});

test('"No" runs no script, whatever the address for young visitors says', async ({ page, shop }) => {
  // Were the address followed, the title would turn to "taken". The callback leaves a mark on the
  // html element, by which the test knows that the answer has arrived.
  const params = `{ webId: 'demo-age', underAgeUrl: "javascript:document.title = 'taken'", onUnderAge: () => (document.documentElement.dataset.answer = 'no') }`;
  await shop.open(
    `<script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed({ onReady: `new orvaliaWidget.AgeVerificationWidget(document.body, ${params})` })}`,
  );
  await page.frameLocator('#orvalia-age-verification-iframe').getByRole('button', { name: 'No' }).click();
  await expect(page.locator('html')).toHaveAttribute('data-answer', 'no');
  // The title is still "Shop" at first, so the check below would pass at once. This pause gives a
  // late script the time to change it.
  await page.evaluate('new Promise(resolve => setTimeout(resolve, 100))');
  await expect(page).toHaveTitle('Shop');
});

for (const name of ['orvalia-staging', 'orvalia-local']) {
  test(`"?${name}" moves nothing where there is no such host`, async ({ page, shop }) => {
    await page.goto(`${await shop.publish(shop.embed())}?${name}`);
    // Evaluating does not wait for the widgets, so this line has to.
    await expect(page.locator('html')).toHaveAttribute('data-ready', 'true');
    expect(await page.evaluate('orvaliaWidget.hostName')).toBe(shop.widgetHost);
    expect(await page.evaluate(`orvaliaWidget.utils.remote_function.call('SDK_getApiHost')`)).toBe(shop.apiHost);
  });
}

test("reports the visit of a page without the token that resets the shopper's password", async ({ page, shop }) => {
  await page.goto(`${await shop.publish(shop.embed(), '/reset-password')}?reset_password_token=a1b2c3&utm_source=mail`);
  await page.evaluate('orvaliaWidget.stats.trackLoadEvent("Cart")');
  // Both reports must be in before they are searched, or the token could be missing merely because
  // a report is late.
  await expect.poll(() => shop.api.requests('widget_stat')).toHaveLength(2);
  const reports = JSON.stringify(await shop.api.requests('widget_stat'));
  // This shows that the query is reported at all. Without it, reports that leave out the whole
  // address would pass too.
  expect(reports).toContain('utm_source=mail');
  expect(reports).not.toContain('a1b2c3');
});
