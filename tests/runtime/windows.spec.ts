/*
 * Drives pages and iframes that carry the widget runtime and checks what passes between them as
 * window messages and API requests. openWithFrames routes the address from publishWidgetPage
 * before it injects frames that load it, and returns once their runtimes are up, so a test may
 * evaluate in them at once. The later tests tamper with the surroundings instead: one drops
 * messages before the runtime gets them, and the last pair puts host pages into a foreign site and
 * then into a merchant's.
 */
import type { BrowserContext, Frame, Page } from '@playwright/test';
import { endSession, signInAgain, signInOnPage } from '../account/site.ts';
import { visitWithBottles } from '../cart_panel/panels.ts';
import { CartPanel } from '../random_shopper/checkouts.ts';
import { expect, test, type Shop } from '../rig.ts';

/** A page of the widget host that holds the runtime and nothing else. */
async function publishWidgetPage(context: BrowserContext, { widgetHost }: Shop): Promise<string> {
  const address = `${widgetHost}/test_page.html`;
  const body = '<!doctype html><script src="scripts/orvalia-widget-header.min.js"></script>';
  await context.route(address, route => route.fulfill({ contentType: 'text/html', body }));
  return address;
}

/** Opens a merchant's page that shows this many widget frames. */
async function openWithFrames(page: Page, context: BrowserContext, shop: Shop, count: number): Promise<Frame[]> {
  const address = await publishWidgetPage(context, shop);
  await shop.open(shop.embed({ script: 'orvalia-widget.min.js' }));
  await expect(page.locator('html')).toHaveAttribute('data-ready', 'true');
  await page.evaluate(`for (let number = 0; number < ${count}; number++) orvaliaWidget.Iframe('frame-' + number).inject(document.body, '${address}', true)`);
  await expect.poll(() => page.frames().filter(frame => frame.url() === address)).toHaveLength(count);
  const frames = page.frames().filter(frame => frame.url() === address);
  // A frame has its URL before its script has run; without this wait an evaluate in a test could
  // find no Sarvik.
  await Promise.all(frames.map(frame => frame.waitForFunction('window.Sarvik?.CartStore')));
  return frames;
}

test('frames and page share one request for the same resource', async ({ page, context, shop }) => {
  const frames = await openWithFrames(page, context, shop, 2);
  // One that exists: a refused answer isn't kept.
  const read = `orvaliaWidget.utils.syncSDKParams().then(() => Sarvik.getJSON('web_data/ninth-and-fern.json'))`;
  // The three ask at the same time, so an answer stored after the first request may come too late
  // for the others; they have to join the request under way.
  const answers = await Promise.all([
    ...frames.map(frame => frame.evaluate(read)),
    page.evaluate(`orvaliaWidget.utils.resource_storage.fetchAPI('web_data/ninth-and-fern.json')`),
  ]);

  // Three equal refusals would pass the comparison below, so a success is asserted first.
  expect(answers[0]).toHaveProperty('result', 0);
  expect(answers).toEqual([answers[0], answers[0], answers[0]]);
  expect(await shop.api.requests('web_data/')).toHaveLength(1);
});

test('an announcement costs each frame one message', async ({ page, context, shop }) => {
  const frames = await openWithFrames(page, context, shop, 8);
  // A list and not a flag, so that a message that comes twice shows as a second entry. The
  // listeners have to stand before the announcement.
  const listen = `window.heard = []; addEventListener('message', ({ data }) => heard.push(data.type));`;
  await Promise.all([...frames.map(frame => frame.evaluate(listen)), page.evaluate(listen)]);
  // The cart manager does it in this way: the page tells itself, and relays it.
  await page.evaluate(`void orvaliaWidget.utils.remote_function.call('Cart_cartContentChanged', { items: [] }, true)`);

  for (const window of [page, ...frames]) await expect.poll(() => window.evaluate('heard')).toEqual(['orvalia:Cart_cartContentChanged_request']);
});

test('a panel on a page of an earlier build, which answers no newer call, waits for nothing', async ({ page, context, shop }) => {
  // An init script runs in each frame before the page's own scripts, so this listener comes first
  // and can alter or stop a message before the runtime's listener gets it.
  await context.addInitScript(() => {
    addEventListener('message', event => {
      const { type = '', data } = event.data as { type?: string; data?: { calls?: string[] } };
      // The response type ends in a request ID, hence startsWith. Later listeners read the same
      // event.data object, so they see the deletion.
      if (type.startsWith('orvalia:SDK_getParams_response')) delete data?.calls;
      // Nobody answers this request now; a panel that waited for the answer would run the test
      // into its timeout.
      if (type === 'orvalia:Customer_renewSession_request') event.stopImmediatePropagation();
    });
  });
  const checkout = new CartPanel(page, shop);
  await visitWithBottles(page, shop);
  await signInOnPage(page);
  await checkout.open();
  await checkout.pickUp();
  await expect(checkout.buyButton).toBeEnabled();
  await endSession(page, shop);
  await checkout.buyButton.click();
  await signInAgain(page);
  await expect(checkout.thanks.first()).toBeVisible();
});

for (const file of ['widget_iframe.html', 'customer_profile.html']) {
  test(`a foreign site that frames ${file} hears nothing`, async ({ page, context, shop }) => {
    // The page comes without the header that forbids the frame, so that only the runtime stands between the two.
    await context.route(`${shop.widgetHost}/${file}`, async route => {
      const response = await route.fetch();
      // Headers given here replace those of the response as a whole, which is what drops the one
      // against framing.
      await route.fulfill({ response, headers: { 'content-type': 'text/html' } });
    });
    // The title changes 500 ms after the questions are sent, which gives answers time to arrive
    // and tells the test when to read them.
    const asks = `<script>
      window.heard = [];
      addEventListener('message', ({ data }) => heard.push(data));
      const ask = name => frames[0].postMessage({ type: 'orvalia:' + name + '_request', data: { request_id: 'a1', inner_data: { method: 'GET', url: 'users/customer/current.json' } } }, '*');
      const askAll = () => ['SDK_getApiHost', 'SDK_doJSON', 'Customer_getCustomer'].forEach(ask);
    </script><iframe src="${shop.widgetHost}/${file}" onload="askAll(); setTimeout(() => document.title = 'asked', 500)"></iframe>`;
    const visit = async (site: string) => {
      await context.route(`${site}/asks`, route => route.fulfill({ contentType: 'text/html', body: asks }));
      await page.goto(`${site}/asks`);
      await expect(page).toHaveTitle('asked');
      return page.evaluate<unknown[]>('heard');
    };

    expect(await visit(shop.foreign)).toEqual([]);
    // The merchant's page asks the same and is answered, which shows that the silence above is a
    // refusal and not a badly formed question.
    expect(await visit(shop.merchant)).not.toEqual([]);
  });
}
