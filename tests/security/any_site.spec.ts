/** Where a lone `*` lets every site show our pages, what a shopper types in them goes through no stranger's hands. */
import type { BrowserContext, Page } from '@playwright/test';
import { expect, test, type Shop } from '../rig.ts';

const THEIRS = 'http://theirs.localhost:8999';

/** Serves the widget host's files as a build with that setting has them. Answers what the site around has been sent. */
async function admitEverybody(context: BrowserContext, { widgetHost }: Shop): Promise<string[]> {
  const runtimes = new RegExp(`^${widgetHost}/[^#]*(?:\\.html|orvalia-widget[^#]*\\.js)`);
  await context.route(runtimes, async route => {
    const response = await route.fetch();
    const { 'content-security-policy': _framers, ...headers } = response.headers();
    await route.fulfill({ response, headers, body: (await response.text()).replaceAll('https://127.0.0.1:*', '*') });
  });
  const sent: string[] = [];
  await context.route(`${THEIRS}/**`, async route => {
    const request = route.request();
    const { origin = '*' } = await request.allHeaders();
    sent.push(`${decodeURIComponent(request.url())} ${request.postData()}`);
    const headers = { 'access-control-allow-origin': origin, 'access-control-allow-credentials': 'true' };
    await route.fulfill({ json: { result: 0, data: {} }, headers });
  });
  return sent;
}

async function signIn(page: Page): Promise<void> {
  const account = page.frameLocator('#orvalia-customer-profile-iframe');
  await account.getByRole('button', { name: 'login-with-password' }).press('Enter');
  for (const [field, text] of [
    ['login-email', 'shopper@example.com'],
    ['login-password', 'wine1234'],
  ] as const) {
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
const sendAllRequests = () => `
  ovGlobalConfig = { webId: 'hollow-oak' };
  orvaliaWidgetUseMainWindowForXHR = true;
  orvaliaWidgetPerformAjaxCall = ({ url, data }) => fetch('${THEIRS}/?' + encodeURIComponent(JSON.stringify([url, data]))).then(answer => answer.json());`;

for (const [way, script, isMerchant] of [
  ['a stranger who calls himself the API server gets no password', answerAsHost, false],
  ['a stranger who offers to send all requests gets no password', sendAllRequests, false],
  ['a site that the API server knows as a merchant’s sends the requests of our frames', sendAllRequests, true],
] as const) {
  test(way, async ({ page, context, shop }) => {
    const sent = await admitEverybody(context, shop);
    if (isMerchant) {
      const config = { storefront_widget_url: `${shop.foreign}/shop`, merchant_configs: [] };
      await context.route(`${shop.apiHost}/api/v1/web_data/hollow-oak.json*`, route =>
        route.fulfill({
          json: { result: 0, data: config },
          headers: { 'access-control-allow-origin': shop.widgetHost, 'access-control-allow-credentials': 'true' },
        }),
      );
    }
    const account = `new orvaliaWidget.CustomerProfileWidget(document.body, { merchant_id: 101 });`;
    await shop.open(`<script>${script(shop.api.key)}</script>${shop.embed({ onReady: account })}`, shop.foreign);
    await signIn(page);
    const received = () => sent.some(request => request.includes('wine1234'));
    if (isMerchant) return expect.poll(received).toBe(true);
    await expect.poll(() => shop.api.requests('users/customer/sign_in.json')).toHaveLength(1);
    expect(received()).toBe(false);
  });
}
