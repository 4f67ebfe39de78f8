import { expect, test } from '../rig.ts';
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

    await cards.getByRole('button', { name: 'Select business' }).press('Enter');
    await expect(cards).toHaveText([/Harbor Street Grill.*Shopping From/, /Osteria Lupo/, /The Blue Door/]);
    expect(await page.evaluate(() => document.cookie)).toContain('ov_actingAsEntity=903_merchant');
    const [latest] = (await shop.api.requests('associations/merchants')).slice(-1);
    expect(latest?.query['acting_as_entity']).toBe('903_merchant');
  });
}
