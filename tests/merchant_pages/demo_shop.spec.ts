import { expect, test } from '../rig.ts';

test('no road of the demo shop ends in nothing', async ({ page, shop }) => {
  test.slow();
  const roads = new Set(['/']);
  // Grows under way: what the pages link to is looked at too. One product stands for all.
  for (const road of roads) {
    let links: string[] = [];
    // A page whose store is chosen by itself loads once more, at any moment.
    await expect(async () => {
      const answer = await page.goto(shop.merchant + road);
      expect(answer?.status(), road).toBe(200);
      await expect(page.locator('main'), road).toHaveText(/\w/, { useInnerText: true });
      links = await page.locator('a[href]').evaluateAll(found => found.map(link => (link as HTMLAnchorElement).href));
    }).toPass({ timeout: 45_000 });
    for (const { origin, pathname } of links.map(link => new URL(link))) {
      const isKnown = pathname.startsWith('/shop/product/') && [...roads].some(known => known.startsWith('/shop/product/'));
      if (origin === shop.merchant && !isKnown) roads.add(pathname);
    }
  }
  expect(roads.size).toBeGreaterThan(5);
});
