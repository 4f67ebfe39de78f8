/** The header that HOSTING.md has operators write, against our pages that show each other in frames. */
import { readFile } from 'node:fs/promises';
import { expect, test } from '../rig.ts';

for (const [place, site] of [
  ['a panel', 'cornerShop'],
  ['a one-line shop', 'oneLineShop'],
] as const) {
  test(`Google signs in in ${place} where the widget host's pages name the merchants' sites`, async ({ page, shop }) => {
    const guide = await readFile(new URL('../../HOSTING.md', import.meta.url), 'utf8');
    const header = /"(frame-ancestors .+?)"/.exec(guide)![1]!.replace(/https:\/\/FIRST-SHOP.*/, shop[site]);
    await page.route(`${shop.widgetHost}/*.html*`, async route => {
      const response = await route.fetch();
      await route.fulfill({ response, headers: { ...response.headers(), 'content-security-policy': header } });
    });
    await page.goto(shop[site]);
    await page
      .getByRole('button', { name: /profile|account/i })
      .first()
      .click();
    const account = page.frameLocator('#orvalia-customer-profile-iframe');
    const providers = account.frameLocator('[data-hook=sso-login-iframe]');
    await providers.getByRole('button', { name: 'Sign in with Google' }).click();
    await expect(account.getByText('Sam Porter')).toBeVisible();
  });
}
