/** Where a lone `*` lets every site show our pages, nobody signs in on one that nobody knows. */
import type { BrowserContext, Page } from '@playwright/test';
import { expect, test, type Shop } from '../rig.ts';

/**
 * No server needs to listen here: the route in admitEverybody answers whatever is sent to this
 * address.
 */
const THEIRS = 'http://theirs.localhost:8999';

/** Serves the widget host's files as a build with that setting has them. Answers what the site around has been sent. */
async function admitEverybody(context: BrowserContext, { widgetHost }: Shop): Promise<string[]> {
  // Matches the host's pages, with or without a query, and scripts with orvalia-widget in their
  // path. So store_mobile.html?app-id=demo.single is rewritten, while orvalia-elements.js passes
  // unchanged.
  const runtimes = new RegExp(`^${widgetHost}/[^#]*(?:\\.html|orvalia-widget[^#]*\\.js)`);
  await context.route(runtimes, async route => {
    const response = await route.fetch();
    // The policy header would still keep a foreign site from framing the page, whatever the
    // rewritten text allows, so it is taken out and the other headers stay.
    const { 'content-security-policy': _framers, ...headers } = response.headers();
    await route.fulfill({ response, headers, body: (await response.text()).replaceAll('https://127.0.0.1:*', '*') });
  });
  const sent: string[] = [];
  await context.route(`${THEIRS}/**`, async route => {
    const request = route.request();
    // Browsers refuse the wildcard for a request with credentials, so the caller's own origin is
    // echoed.
    const { origin = '*' } = await request.allHeaders();
    // Decoded, because sendAllRequests puts its data into the query. A search for the plain
    // password then works on the query as well as on the body.
    sent.push(`${decodeURIComponent(request.url())} ${request.postData()}`);
    const headers = { 'access-control-allow-origin': origin, 'access-control-allow-credentials': 'true' };
    await route.fulfill({ json: { result: 0, data: {} }, headers });
  });
  // The caller gets the live array: requests made after this return are still appended to it.
  return sent;
}

/**
 * Used on the notice in the page and on the text of a rejected promise. It has no anchors, so a
 * prefix such as "Error: " doesn't matter.
 */
const NOT_HERE = /Nobody can sign in on this site/;

async function signIn(page: Page): Promise<void> {
  const account = page.frameLocator('#orvalia-customer-profile-iframe');
  await account.getByRole('button', { name: 'Continue with Email' }).press('Enter');
  for (const [field, text] of [
    ['login-email', 'shopper@example.com'],
    ['login-password', 'wine1234'],
  ] as const) {
    // fill waits until its field is there, so the loop needs no wait of its own between the two
    // steps.
    await account.getByLabel(field, { exact: true }).fill(text);
    await page.keyboard.press('Enter');
  }
}

/** Answers our frames before the platform on the page can. */
const answerAsHost = (key: string) => `addEventListener('message', event => {
  const { type, data } = event.data ?? {};
  if (event.source === window || type !== 'orvalia:SDK_getParams_request') return;
  event.stopImmediatePropagation();
  const params = { api_key: '${key}', api_guid: 'theirs', api_host: '${THEIRS}', ov_global_config: { webId: 'hollow-oak' } };
  event.source.postMessage({ type: 'orvalia:SDK_getParams_response_' + data.request_id, data: params }, event.origin);
});`;
/**
 * The page offers to carry requests itself and puts their URL and data into a query to its own
 * server, where the array from admitEverybody shows them. It is called with the API key, as
 * answerAsHost is, but has no use for it.
 */
const sendAllRequests = () => `
  ovGlobalConfig = { webId: 'hollow-oak' };
  orvaliaWidgetUseMainWindowForXHR = true;
  orvaliaWidgetPerformAjaxCall = ({ url, data }) => fetch('${THEIRS}/?' + encodeURIComponent(JSON.stringify([url, data]))).then(answer => answer.json());`;

for (const [way, script, isMerchant] of [
  ['nobody signs in with a stranger who calls himself the API server', answerAsHost, false],
  ['nobody signs in with a stranger who offers to send all requests', sendAllRequests, false],
  ['a site that the API server knows as a merchant’s sends the requests of our frames', sendAllRequests, true],
] as const) {
  test(way, async ({ page, context, shop }) => {
    const sent = await admitEverybody(context, shop);
    if (isMerchant) {
      // The API names the foreign site as the shop of hollow-oak, the webId that the page's script
      // sets. The third case differs from the second in nothing else, so this answer alone decides
      // whether the page may send requests.
      const config = { storefront_widget_url: `${shop.foreign}/shop`, merchant_configs: [] };
      await context.route(`${shop.apiHost}/api/v1/web_data/hollow-oak.json*`, route =>
        route.fulfill({
          json: { result: 0, data: config },
          headers: { 'access-control-allow-origin': shop.widgetHost, 'access-control-allow-credentials': 'true' },
        }),
      );
    }
    const account = `new orvaliaWidget.CustomerProfileWidget(document.body, { merchant_id: 101 });`;
    // The script stands before the embed code, so that its listener or its globals are in place
    // when the runtime starts.
    await shop.open(`<script>${script(shop.api.key)}</script>${shop.embed({ onReady: account })}`, shop.foreign);
    if (!isMerchant) await expect(page.frameLocator('#orvalia-customer-profile-iframe').getByText(NOT_HERE)).toBeVisible();
    await signIn(page);
    const received = () => sent.some(request => request.includes('wine1234'));
    if (isMerchant) return expect.poll(received).toBe(true);
    // One notice was there before the attempt, and the attempt adds the second. Waiting for it
    // also makes sure that the attempt has been handled before the absence of requests is checked.
    await expect(page.frameLocator('#orvalia-customer-profile-iframe').getByText(NOT_HERE)).toHaveCount(2);
    expect(await shop.api.requests('users/customer/sign_in')).toEqual([]);
    expect(received()).toBe(false);
  });
}

test('on a site that nobody knows shelves and cart work, and no road leads into an account', async ({ page, context, shop }) => {
  await admitEverybody(context, shop);
  const card = '<ov-elements.product product-id="1003" merchant-id="101"></ov-elements.product><ov-elements.login-page></ov-elements.login-page>';
  await shop.open(`<script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed()}${card}`, shop.foreign);
  await expect(page.getByText(NOT_HERE)).toBeVisible();
  await page.getByRole('button', { name: 'Add to Cart' }).click();
  await expect.poll(async () => (await shop.api.requests('cart/customer/101')).some(({ method }) => method === 'POST')).toBe(true);

  // These calls go past the forms to the manager itself, so the refusal has to come from there and
  // not from a hidden button.
  for (const road of [`signIn('shopper@example.com', 'wine1234', 101)`, `googleSignIn('token', 101)`, `tokenLogIn('2125550142', '123456', 101)`]) {
    // A refusal becomes its text through String, and a success becomes 'signed in', which doesn't
    // match.
    expect(await page.evaluate(`orvaliaWidget.customerManager.${road}.then(() => 'signed in', String)`)).toMatch(NOT_HERE);
  }
  expect((await shop.api.requests('users/customer/')).filter(({ path }) => path.includes('sign_in'))).toEqual([]);
});

test('Google signs in on a login page that names the merchant’s key and nothing else', async ({ page, context, shop }) => {
  await admitEverybody(context, shop);
  await context.route(`${shop.apiHost}/api/v1/merchants/preferred_merchants.json*`, route => {
    // The merchant is found just for a request that carries the key, so a login page that failed
    // to send it would get an empty list.
    const isTheirs = route.request().url().includes(shop.api.key);
    const headers = { 'access-control-allow-origin': shop.widgetHost, 'access-control-allow-credentials': 'true' };
    return route.fulfill({ json: { result: 0, data: { merchants: isTheirs ? [{ merchant: { website: shop.foreign } }] : [] } }, headers });
  });
  await shop.open(
    `<script src="${shop.widgetHost}/orvalia-elements.js"></script>${shop.embed()}<ov-elements.login-page></ov-elements.login-page>`,
    shop.foreign,
  );
  // This text comes from the API's answer, so seeing it on the page proves that the sign-in
  // request was let out.
  await shop.api.rule({ path: /sign_in/, body: { result: 1, description: 'This account is closed.' } });
  const buttons = page.frameLocator('[data-hook=sso-login-iframe]');
  await buttons.getByRole('button', { name: 'Continue with Google' }).click();
  // The server was asked.
  await expect(page.getByText('This account is closed.')).toBeVisible();
});

test('a shop in the page of a site that nobody knows has a cart, too', async ({ page, context, shop }) => {
  await admitEverybody(context, shop);
  const line = `new orvaliaWidget.Storefront(document.getElementById('shop'), { webId: 'one-line-inline' }).deploy()`;
  await shop.open(
    `<script src="${shop.widgetHost}/orvalia-elements.js"></script><div id="shop"></div>${shop.embed({ onReady: line })}`,
    `${shop.foreign}/?ov-query=chianti`,
  );
  await page.getByRole('button', { name: 'Add to Cart' }).first().click();
  // The POST has to be out before the reload, which could otherwise cut it off and leave the cart
  // empty.
  await expect.poll(async () => (await shop.api.requests('cart/customer/101')).some(({ method }) => method === 'POST')).toBe(true);
  await page.reload();
  // What the page itself reads is answered in nobody's name, the cart is not.
  await expect.poll(() => page.evaluate('window.orvaliaWidget?.cartManager?.getCart().getProductsList().length')).toBe(1);
});

test('nobody signs in where a stranger shows the shop or the app in a frame', async ({ page, context, shop }) => {
  await admitEverybody(context, shop);
  const frames = [`${shop.merchant}/login`, `${shop.widgetHost}/store_mobile.html?app-id=demo.single`];
  await shop.open(frames.map(src => `<iframe src="${src}" width="400" height="800"></iframe>`).join(''), shop.foreign);
  for (const src of frames) {
    // The frame may not be there yet, or its runtime may not have started. That gives undefined or
    // false, and the poll goes on.
    await expect
      .poll(() =>
        page
          .frames()
          .find(frame => frame.url().startsWith(src))
          ?.evaluate('!!window.orvaliaWidget?.customerManager'),
      )
      .toBe(true);
    const frame = page.frames().find(other => other.url().startsWith(src))!;
    expect(await frame.evaluate(`orvaliaWidget.customerManager.signIn('shopper@example.com', 'wine1234', 101).then(() => 'signed in', String)`)).toMatch(
      NOT_HERE,
    );
  }
});
