import { expect, test } from '../rig.ts';
import { signInByEmail } from '../account/site.ts';
import { sitePage } from './shop_page.ts';

for (const width of [1280, 390]) {
  test(`a sales representative picks the account to act for, from the keyboard, at ${width} px`, async ({ page, shop }) => {
    await page.setViewportSize({ width, height: 844 });
    const signIn = { distributor_user: { email: 'rep@example.com', password: 'wine1234' }, api_key: shop.api.key };
    await page.context().request.post(`${shop.apiHost}/api/v1/distributor_users/sign_in.json`, { data: signIn });
    await page.addInitScript(() => localStorage.setItem('ov_currentEntityUserType', 'distributor_user'));
    await shop.open(sitePage(shop, '<ov-elements.profile-page></ov-elements.profile-page>', { webId: 'demo-portfolio' }), '/profile?section=switch_account');

    const cards = page.locator('[data-hook=business-card-wrapper]');
    await expect(cards).toHaveText([/Osteria Lupo.*Shopping From/, /The Blue Door/, /Harbor Street Grill/]);
    await shop.api.clearRequests();
    const field = page.getByLabel('search-merchants-input');
    await field.focus();
    await page.keyboard.type('NG-903', { delay: 30 });
    await page.keyboard.press('ArrowLeft');
    await expect(cards).toHaveText([/Harbor Street Grill/]);
    const searches = await shop.api.requests('associations/merchants');
    expect(searches.map(({ query }) => [query['ransack_criteria'], query['supply_link_ransack_criteria']])).toEqual([
      [
        { m: 'or', name_cont: 'NG-903', phone_number_cont: 'NG-903', dba_name_cont: 'NG-903' },
        { m: 'or', external_account_id_cont: 'NG-903' },
      ],
    ]);

    await cards.getByRole('button', { name: 'Shop this Store' }).press('Enter');
    await expect(cards).toHaveText([/Harbor Street Grill.*Shopping From/, /Osteria Lupo/, /The Blue Door/]);
    expect(await page.evaluate(() => document.cookie)).toContain('ov_actingAsEntity=903_merchant');
    const [latest] = (await shop.api.requests('associations/merchants')).slice(-1);
    expect(latest?.query['acting_as_entity']).toBe('903_merchant');
  });
}

test('the owner of several bars switches from one to the other, and stays there when the server cannot', async ({ page, shop }) => {
  await page.goto(`${shop.merchant}/wholesale`);
  await page.goto(`${shop.merchant}/login`);
  await page.getByRole('button', { name: "I'm a Customer" }).click();
  await signInByEmail(page, 'owner@example.com');
  await expect(page).toHaveURL(`${shop.merchant}/`);
  await page.locator('[data-hook=ov-customer-profile-icon-loggedin]').click();
  await page.locator('[data-hook=profile-dropdown-switch-account]').click();

  const cards = page.locator('[data-hook=business-card-wrapper]');
  const user = page.getByText('/ Teo Lupo /');
  await shop.api.rule({ path: 'users/7503/merchants', method: 'POST', body: { result: 5, description: 'This bar is closed.' }, times: 1 });
  const blueDoor = cards.filter({ hasText: 'The Blue Door' });
  await blueDoor.getByRole('button', { name: 'Shop this Store' }).click();
  await expect(page.getByText('This bar is closed.')).toBeVisible();
  await expect(user).toContainText('Osteria Lupo');

  await blueDoor.getByRole('button', { name: 'Shop this Store' }).click();
  await expect(user).toContainText('The Blue Door');
  await expect(cards).toHaveText([/The Blue Door.*Shopping From/, /Osteria Lupo/, /Harbor Street Grill/]);
});
