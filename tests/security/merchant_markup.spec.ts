/*
 * Plays a merchant, or a stranger on his page, whose markup reaches the widgets, and checks what
 * the browser then shows, sends and lets the shopper click. The answers of the local API are
 * changed on their way to the browser: product searches get badges, and the app's configuration
 * and a merchant's page get other fields. Such a route has to stand before the page is opened,
 * because answers that have already arrived stay as they were.
 */
import type { BrowserContext } from '@playwright/test';
import { expect, test, type Shop } from '../rig.ts';

/** Lets every product carry a badge and an icon with this markup. */
async function addBadge(context: BrowserContext, { apiHost }: Shop, markup: string): Promise<void> {
  // The real answer is fetched and only its badge lists are exchanged, so the products themselves
  // stay as the API tells them.
  await context.route(`${apiHost}/api/v1/products/search.json*`, async route => {
    const response = await route.fetch();
    const text = await response.text();
    const badges = JSON.stringify([{ badge_html: markup, mini_badge_html: markup }]);
    // "$1" puts back whichever of the two names was found, so "product_badges":[] becomes
    // "product_badges":[{"badge_html":…}]. The match ends at the first "]", which suits lists that
    // hold no other list.
    await route.fulfill({ response, body: text.replace(/"(product_badges|product_badge_icons)":\[.*?\]/g, `"$1":${badges}`) });
  });
}

const CARD = '<ov-elements.product product-id="1003" merchant-id="101"></ov-elements.product>';

test('an element that is called like our settings sends no password to a stranger', async ({ page, context, shop }) => {
  const stranger = 'http://stranger.localhost:8999';
  const called: string[] = [];
  // Pictures may load from the stranger, since the page itself names them; any other request
  // counts as a leak. The answer has a result of 0 and lets the shop's page read it, so a misled
  // sign-in would go on rather than stop at a network error.
  await context.route(`${stranger}/**`, route => {
    if (route.request().resourceType() !== 'image') called.push(route.request().url());
    return route.fulfill({ json: { result: 0, data: {} }, headers: { 'access-control-allow-origin': shop.merchant } });
  });
  // Browsers offer elements by their id as properties of window. Several with one id form a
  // collection, in which a name picks one, and a link turned into text is its href. So
  // orvaliaWidgetLoaderConfig.apiHost could read as the stranger's address.
  const settings = ['apiHost', 'UseStandaloneRequests', 'clientOrigin']
    .map(name => `<a id="orvaliaWidgetLoaderConfig" name="${name}" href="${stranger}">${name}</a>`)
    .join('');
  // A named picture hides the property of document with the same name, such as
  // document.currentScript, and its id makes a global like gtag. Two are called "scripts" so that
  // document.scripts is a collection, as code would expect. Their src ends like a script of ours,
  // to mislead whoever derives a host from it.
  const pictures = ['scripts', 'scripts', 'currentScript', 'gtag', 'fbq'].map(
    name => `<img id="${name}" name="${name}" src="${stranger}/orvalia-widget-bundle.js" alt="" />`,
  );
  await addBadge(context, shop, settings);
  // Once in a badge, which we insert, and once in the page itself, where a shopper's comment may stand.
  await shop.open(`${settings}${pictures.join('')}<script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed()}${CARD}`);
  await expect(page.locator('.ov-mini-badge')).toContainText('apiHost');

  // Not awaited yet, because a sign-in that went to the stranger might never finish. The race ends
  // with whichever comes first, the finished sign-in or a first call to the stranger.
  const signIn = page.evaluate(`orvaliaWidget.customerManager.signIn('shopper@example.com', 'wine1234', 101)`);
  await Promise.race([signIn, expect.poll(() => called).not.toEqual([])]);
  expect(called).toEqual([]);
  // Elements with this id do stand in the page, so "undefined" shows that the name no longer leads
  // to them.
  expect(await page.evaluate('String(window.orvaliaWidgetLoaderConfig)')).toBe('undefined');
  expect(await shop.api.requests('users/customer/sign_in')).toHaveLength(1);
  // The other widgets must still work among these elements: one click, one product in the cart.
  await page.getByRole('button', { name: 'Add to Cart' }).click();
  await expect.poll(() => page.evaluate('orvaliaWidget.cartManager.getCart().getProductsList().length')).toBe(1);
});

test('a badge styles and covers nothing but itself', async ({ page, context, shop }) => {
  // Four ways to reach beyond the badge: fixed to the window, absolute with a huge size, by margin
  // and padding, and by plain width and height. Each is used twice below, inside a div and
  // directly in the badge, so a rule for one depth alone is not enough.
  const overlays = [
    'position: fixed; inset: 0',
    'position: absolute; margin: -3000px; width: 9000px; height: 9000px',
    'display: block; margin: -900px; padding: 2000px',
    'display: block; width: 900px; height: 900px',
  ];
  // The first sheet tries to hide the page by ordinary selectors. The second has braces inside
  // strings and ends amid an open block and an open url(, which would break out if its text were
  // merely wrapped in a scope.
  await addBadge(
    context,
    shop,
    `<style>body, .ov-product-wrapper { visibility: hidden } .new { color: rgb(1, 2, 3) }</style><b class="new">New</b>
     <style>i { content: ")}} body { visibility: hidden } u { content: " } @keyframes open { to { --x: url(</style>
     ${overlays.map(style => `<div><a href="https://stranger.example/" style="${style}; z-index: 99999">x</a></div><a href="https://stranger.example/" style="${style}; z-index: 99999">x</a>`).join('')}`,
  );
  await shop.open(
    `<script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed()}${CARD}<p><button onclick="document.title = 'clicked'">Ours</button></p>`,
  );

  // The badge's own colour still applies, so its sheets are confined and not just dropped.
  await expect(page.locator('.ov-mini-badge .new')).toHaveCSS('color', 'rgb(1, 2, 3)');
  await expect(page.locator('body')).toHaveCSS('visibility', 'visible');
  // Playwright clicks only where the button itself would receive the click, so anything lying over
  // it makes this time out.
  await page.getByRole('button', { name: 'Ours' }).click();
  await expect(page).toHaveTitle('clicked');
  // A trial makes the same checks as a click but does not press.
  await page.getByRole('button', { name: 'Add to Cart' }).click({ trial: true });
});

/**
 * Later declarations win, so a case can append its own "top" or "inset" and overrule the 10px
 * given here.
 */
const PLACED = 'position: absolute; top: 10px; background: #063; color: #fff';
/** With the place of their middle: parts of the picture's width and height. */
for (const [what, x, y, badge] of [
  ['a slanting ribbon in its corner', 0, 0, `<i style="${PLACED}; left: -32px; width: 120px; transform: rotate(-45deg); text-align: center">SALE</i>`],
  ['a score without a height', 0, 0, `<div style="position: relative"><i style="${PLACED}; width: 40px; line-height: 40px; border-radius: 50%">95</i></div>`],
  ['a stamp in the middle', 0.5, 0.5, `<i style="${PLACED}; top: 50%; left: 50%; transform: translate(-50%, -50%)">Sold out</i>`],
  ['a bar at the foot, by a sheet', 0.5, 1, `<style>.bar { ${PLACED}; inset: auto 0 0 }</style><i class="bar">Last bottles</i>`],
  ['words beside others', 0.2, 0.2, `<div><b>New</b><i style="${PLACED}; top: 30px">vintage</i></div>`],
] as const) {
  test(`a badge lies on the bottle's picture: ${what}`, async ({ page, context, shop }) => {
    await addBadge(context, shop, badge);
    await shop.open(`<script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed()}<div style="width: 240px">${CARD}</div>`);
    await expect(page.locator('.ov-mini-badge i')).toBeVisible();
    const middle = await page.locator('.ov-mini-badge i').evaluate(element => {
      // The box of a turned or shifted element includes its transform, so the middle is right for
      // the ribbon and the stamp too. A badge from 100 to 140 on a picture from 0 to 240 has its
      // middle at 120, which gives x = 0.5.
      const [badge, picture] = [element, element.closest('.ov-item-stage')!].map(part => part.getBoundingClientRect()) as [DOMRect, DOMRect];
      const [left, top] = [badge.left + badge.width / 2, badge.top + badge.height / 2];
      // The uppermost element at that point must be the badge. If it is covered or cut off there,
      // the result is false and the comparison below fails.
      const isSeen = document.elementFromPoint(left, top) === element;
      return isSeen && { x: (left - picture.left) / picture.width, y: (top - picture.top) / picture.height };
    });
    // The second argument counts digits and is no distance: the tolerance is 10^-0.5 / 2, about
    // 0.158. For an expected 0, a middle at 0.1 passes and one at 0.2 does not.
    expect(middle).toEqual({ x: expect.closeTo(x, 0.5), y: expect.closeTo(y, 0.5) });
  });
}

test('a badge in the corner of a picture begins below the rating', async ({ page, context, shop }) => {
  // The inset overrules the 10px of PLACED, so the badge asks for the very corner.
  await addBadge(context, shop, `<i style="${PLACED}; inset: 0 auto auto 0">New</i>`);
  await page.goto(`${shop.merchant}/shop/product/1003/chianti`);
  const stage = page.locator('.ov-stage').first();
  const badge = stage.locator('.product-badge i');
  await expect(badge).toBeVisible();
  // Boxes are measured once, without waiting, and are null for what is not visible; hence the wait
  // for the badge above.
  const [{ y: top }, rating] = [(await badge.boundingBox())!, (await stage.getByLabel('Product rating is').boundingBox())!];
  expect(top).toBeGreaterThanOrEqual(rating.y + rating.height);
});

test('a page that a merchant wrote for his site shows its pictures in the phone app', async ({ page, context, shop }) => {
  // Replaces fields by name at whatever depth they occur, but adds none that the answer lacks.
  // Asking with "in" lets undefined count as a value, and JSON.parse drops a field for which
  // undefined is returned.
  const write = (path: string, fields: Record<string, unknown>) =>
    context.route(`${shop.apiHost}/api/v1/${path}`, async route => {
      const response = await route.fetch();
      const answer = JSON.parse(await response.text(), (name, value: unknown) => (name in fields ? fields[name] : value)) as object;
      await route.fulfill({ response, json: answer });
    });
  const tab = { name: 'consumerPage', title: 'Our cellar', show: true, position: 1, params: { page_id: '7' } };
  // The app's configuration may tell no more of the store than its id.
  await write('app_data/*', { side_menu_tabs: [tab], website: undefined });
  await write('merchants/*/pages/*', { html_content: '<img src="/images/cellar.png" alt="The cellar">' });
  await shop.openApp();
  await page.getByRole('button', { name: 'Yes', exact: true }).click();
  await page.getByRole('button', { name: 'side-menu-button' }).click();
  await page.locator('ov-side-menu').getByText('Our cellar').click();
  // The picture's path has no host, and the configuration was stripped of the website, so the app
  // has to learn the merchant's address elsewhere.
  await expect(page.getByAltText('The cellar')).toHaveAttribute('src', 'https://hearthandvine.example/images/cellar.png');
});
