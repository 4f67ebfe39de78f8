/** A merchant's shop is another site than our API, here 127.0.0.1 against localhost. */
import { expect, test } from '@playwright/test';
import { startServers, type Servers } from '../../dev/start_servers.ts';
import { findFirefox, NO_FIREFOX } from '../../tools/firefox.ts';
import { findWebKit, NO_WEBKIT } from '../../tools/webkit.ts';
import { ChromiumVisitor } from './chromium_visitor.ts';
import { FirefoxVisitor } from './firefox_visitor.ts';
import { type Visitor } from './visitor.ts';
import { WebKitVisitor } from './webkit_visitor.ts';

/**
 * Kept outside the tests so that afterEach can close them even when a test fails halfway.
 */
let servers: Servers;
let visitor: Visitor | undefined;

test.afterEach(async () => {
  await visitor?.leave();
  // Forgotten at once, so that a following test which is skipped does not make the same visitor
  // leave twice.
  visitor = undefined;
  await servers?.close();
});

/** With `passesOn`, the shop's pages call the API through their own site. */
async function openShop({ passesOn }: { passesOn: boolean }): Promise<string> {
  servers = await startServers({ api: 0, widgets: 0, site: 0 }, { https: passesOn });
  return servers.site.url.replace('localhost', '127.0.0.1');
}

/**
 * Expects the page to offer the sign-in already. The password is entered only after the email, and
 * each entry ends with Enter.
 */
async function signIn(visitor: Visitor): Promise<void> {
  await visitor.press('Continue with Email');
  await visitor.enter('email', 'shopper@example.com');
  await visitor.enter('password', 'wine1234');
}

const WITHOUT_OTHER_SITES = (profile: string) => ChromiumVisitor.arrive(profile, { blocksOtherSites: true });

// The cases differ in the browser and in whether API calls pass through the shop's own site.
// WebKit is given no profile directory, as its visitor carries its cookies over by itself.
for (const { browser, way, passesOn, arrive } of [
  { browser: 'WebKit', way: 'a shop that passes API calls on', passesOn: true, arrive: () => WebKitVisitor.arrive() },
  { browser: 'Chromium without cookies of other sites', way: 'a shop that passes API calls on', passesOn: true, arrive: WITHOUT_OTHER_SITES },
  { browser: 'Chromium without cookies of other sites', way: 'a shop that calls the API itself', passesOn: false, arrive: WITHOUT_OTHER_SITES },
]) {
  // No fixture is asked for, so Playwright starts no browser of its own. The output directory
  // belongs to this test alone and serves as the profile, so no sign-in of another test can be
  // found in it.
  test(`${browser} buys on ${way}, and is still signed in after it was closed`, async ({}, { outputDir }) => {
    test.skip(browser === 'WebKit' && !findWebKit(), NO_WEBKIT);
    // Triples the time allowed, since a single step may already wait 30 seconds.
    test.slow();
    const shop = await openShop({ passesOn });
    visitor = await arrive(outputDir);
    await visitor.open(shop);
    await visitor.read('Staff picks');
    await visitor.open(`${shop}/shop/product/1003/chianti`);
    await visitor.press('Add To Cart');
    await visitor.read('In Cart');
    await visitor.open(`${shop}/checkout`);
    await signIn(visitor);
    await visitor.read('Logged in as');
    await visitor.press("I'll pick it up");
    await visitor.press('Buy');
    await visitor.read("THANK YOU! WE'VE RECEIVED YOUR ORDER");
    // From here only what outlived the browser counts; nobody signs in again before the profile is
    // read.
    await visitor.restart();
    await visitor.open(`${shop}/profile`);
    await visitor.read('Logged in as Ada Merlot');
  });
}

test('Firefox buys in a whole shop in a frame, and is still signed in after it was closed', async ({}, { outputDir }) => {
  test.skip(!findFirefox(), NO_FIREFOX);
  test.slow();
  // Called to start the servers; the address it returns is not needed, because the shop in a frame
  // has a server of its own.
  await openShop({ passesOn: false });
  const shop = servers.oneLineShop.url.replace('localhost', '127.0.0.1');
  visitor = await FirefoxVisitor.arrive(outputDir);
  await visitor.open(`${shop}/?product-id=1003`);
  // The prices by quantity come later than the button, and move that.
  await visitor.read('6 bottles');
  await visitor.press('Add To Cart');
  await visitor.read('In Cart');
  await visitor.press('Cart');
  await visitor.press('Proceed to Checkout');
  await signIn(visitor);
  await visitor.press('Select order type pick_up');
  await visitor.press('Place Order');
  await visitor.read('We’ve received your order.');
  await visitor.restart();
  await visitor.open(shop);
  await visitor.press('Profile');
  await visitor.read('Ada Merlot');
});

test('whoever signs in on one shop is nobody on the site of another', async ({}, { outputDir }) => {
  const shop = await openShop({ passesOn: false });
  const browser = await ChromiumVisitor.arrive(outputDir, { blocksOtherSites: false });
  // The test keeps the narrower type as well, because Visitor has no page to evaluate in.
  visitor = browser;
  await browser.open(`${shop}/profile`);
  await signIn(browser);
  await browser.read('Logged in as');
  await browser.open(`${servers.site.url}/profile`);
  await browser.read('Continue with Email');
  // What the page shows is not proof enough, so the API is asked for the current customer too. Any
  // answer passes except one whose result is 0.
  const answer = await browser.page.evaluate(`orvaliaWidget.utils.remote_function.call('SDK_doJSON', { method: 'GET', url: 'users/customer/current.json' })`);
  expect(answer).not.toMatchObject({ result: 0 });
});
