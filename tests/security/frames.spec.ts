/** Who may say what to whom, when pages of several sites stand in one window. */
import type { Frame, Page } from '@playwright/test';
import { frameFrom } from '../pages/providers.ts';
import { expect, test, type Shop } from '../rig.ts';

test('a page around a frame gives it neither an API host nor code', async ({ page, shop }) => {
  const answers = {
    SDK_getParams: { api_key: 'theirs', api_guid: 'theirs', api_host: 'https://stranger.example' },
    retrieveSourceContent: 'document.documentElement.dataset.taken = "true"',
  };
  // Init scripts run in the frame as well. The check on source leaves out messages that a window
  // posts to itself, and names without an entry in answers get no reply.
  await page.addInitScript(`addEventListener('message', ({ data, source }) => {
    const name = /^orvalia:(.*)_request$/.exec(data.type)?.[1];
    const answer = ${JSON.stringify(answers)}[name];
    if (answer && source !== window) source.postMessage({ type: 'orvalia:' + name + '_response_' + data.data.request_id, data: answer }, '*');
  })`);
  const frame = await frameFrom(shop.merchant, 'age_verification.html', { page, shop });
  // The key arrives in the same answer as the false host. Once it is there, the answer has been
  // taken in, and the next line shows that its host was ignored.
  await frame.waitForFunction(`Sarvik.getAPIKey() === 'theirs'`);
  expect(await frame.evaluate('Sarvik.getAPIHost()')).toBe(shop.apiHost);
  expect(await frame.evaluate('document.documentElement.dataset.taken')).toBeUndefined();
});

/** Lets the page around the inner frame rename the shopper, and answers which requests followed. */
async function rename(page: Page, frame: Frame): Promise<string[]> {
  const sent: string[] = [];
  // Counts from here on, so the requests made while the page loaded are left out. Each call of
  // rename has an array of its own.
  page.on('request', request => request.url().includes('/api/v1/') && sent.push(request.url()));
  // void keeps evaluate from waiting for the promise, which can't resolve until the message below
  // is sent.
  await frame.evaluate(`void (window.heard = new Promise(resolve => addEventListener('message', resolve)))`);
  const request = { request_id: 'a1', inner_data: { method: 'POST', url: 'users/customer.json', data: { name: 'Mallory' } } };
  // Posted from the parent frame, so that the inner frame sees the page around it as the source.
  await frame.parentFrame()!.evaluate(data => frames[0]!.postMessage({ type: 'orvalia:SDK_doJSON_request', data }, '*'), request);
  await frame.evaluate('heard');
  // The message has arrived, but a request may follow a little later; an empty list would mean
  // nothing without this pause.
  await frame.evaluate('new Promise(resolve => setTimeout(resolve, 100))');
  return sent;
}

test('a foreign page around the inner frame sends nothing in the name of the shopper', async ({ page, shop }) => {
  const ofMerchant = await frameFrom(shop.merchant, 'widget_iframe.html', { page, shop });
  // The merchant's page sends the same message and causes exactly one request, so the empty list
  // for the stranger is a refusal and not a message that nobody understands.
  expect(await rename(page, ofMerchant)).toHaveLength(1);
  const ofStranger = await frameFrom(shop.foreign, 'widget_iframe.html', { page, shop });
  expect(await rename(page, ofStranger)).toEqual([]);
});

test('a sandboxed page around the inner frame sends nothing either, though both call themselves "null"', async ({ page, shop }) => {
  await frameFrom(shop.foreign, 'widget_iframe.html', { page, shop });
  const around = await shop.publish(`<iframe src="${shop.widgetHost}/widget_iframe.html"></iframe>`, `${shop.foreign}/around`);
  // A sandbox without allow-same-origin gives the page an opaque origin, and the frame inside
  // inherits the sandbox.
  await page.goto(await shop.publish(`<iframe sandbox="allow-scripts" src="${around}"></iframe>`, `${shop.foreign}/sandbox`));
  const inner = page.frames().find(frame => frame.url().endsWith('widget_iframe.html'))!;
  // The case depends on this: the two origins are different, yet both read "null", so comparing
  // the strings would take the parent for the same site.
  expect(await inner.evaluate('origin')).toBe('null');
  expect(await rename(page, inner)).toEqual([]);
});

/** A merchant's page that shows a widget frame beside the hidden inner one. */
async function openWithWidget(page: Page, shop: Shop): Promise<{ widget: Frame; inner: Frame }> {
  await shop.open(shop.embed({ onReady: `orvaliaWidget.Iframe('widget').inject(document.body, '${shop.widgetHost}/chat.html', true);` }));
  // A frame that isn't attached yet would make find return undefined, so the poll comes first and
  // justifies the assertion at the end.
  const frameAt = async (file: string) => {
    await expect.poll(() => page.frames().some(frame => frame.url().includes(file))).toBe(true);
    return page.frames().find(frame => frame.url().includes(file))!;
  };
  return { widget: await frameAt('chat.html'), inner: await frameAt('widget_iframe.html') };
}

test("only the inner frame adds scripts to the merchant's page, and only the widget host's", async ({ page, shop }) => {
  // One that can't be loaded is taken away and tried again.
  await page.route('**/from_*.js', route => route.fulfill({ contentType: 'text/javascript', body: '' }));
  const { widget, inner } = await openWithWidget(page, shop);
  await widget.waitForFunction('window.Sarvik?.CartStore');
  await widget.evaluate(`orvaliaWidget.utils.messages.post('addScript', { src: 'from_widget.js' })`);
  // from_inner.js is asked for last. Once it is in the page the earlier requests have had their
  // turn, which gives the count of zero below its meaning.
  for (const src of ['https://stranger.example/from_stranger.js', 'from_inner.js']) await inner.evaluate(`orvaliaWidget.parent.addScript('${src}')`);
  await expect(page.locator('script[src$="from_inner.js"]')).toBeAttached();
  await expect(page.locator('script[src$="from_widget.js"], script[src$="from_stranger.js"]')).toHaveCount(0);
});

for (const [app, count] of [
  ['com.example.kelbrook', 1],
  ['demo.single', 0],
] as const) {
  test(`the host that all merchants share runs ${count} scripts of the app ${app}`, async ({ page, shop }) => {
    await page.route('**/app_data/**', async route => {
      // Both apps get the data of demo.single, with the external script added below. They differ
      // in their ID alone, so the ID decides whether the script runs.
      const response = await route.fetch({ url: route.request().url().replace(app, 'demo.single') });
      const { data } = (await response.json()) as { data: object };
      await route.fulfill({ response, json: { result: 0, data: { ...data, external_scripts: ['https://stranger.example/app.js'] } } });
    });
    await page.route('https://stranger.example/**', route => route.fulfill({ contentType: 'text/javascript', body: '' }));
    await page.goto(`${shop.widgetHost}/store_mobile.html?app-id=${app}`);
    // A count of zero would be true at once on an empty page, so the app has to be up first.
    await expect(page.locator('ov-home-screen')).toBeVisible();
    await expect(page.locator('script[src$="app.js"]')).toHaveCount(count);
  });
}
