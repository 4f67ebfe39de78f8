import { expect, test } from '../rig.ts';
import { openConsole } from './client_console.ts';

/** The failure of a request, as a caller's `catch` sees it. */
const failureOf = (request: string): string => `${request}.then(() => 'succeeded', failure => failure)`;

test('reads from the query and writes in a form, in the told order', async ({ page, shop }) => {
  const run = await openConsole(page, shop);
  await shop.api.rule({ path: 'check', body: { result: 0 } });
  const sent: { url: string; body: string | null; type: string | undefined }[] = [];
  page.on('request', request => {
    if (request.method() !== 'OPTIONS') sent.push({ url: request.url(), body: request.postData(), type: request.headers()['content-type'] });
  });
  await run(`Sarvik.getJSON('check.json?a=1', { ids: [1, 2] })`);
  await run(`Sarvik.postJSON('check.json', { address: { city: 'São Paulo' } })`);
  await run(`Sarvik.deleteJSON('check.json', { id: 7 })`);
  await run(`Sarvik._doJSON('PUT', 'check.json', { id: 8 })`);

  const common = /&api_key=\w{32}&sdk_guid=[-\w]{36}&ov_request_guid=[-\w]{36}&client_origin=$/;
  expect(sent[0]!.url).toContain('/api/v1/check.json?a=1&ids%5B%5D=1&ids%5B%5D=2&api_key=');
  expect(sent[0]!.url).toMatch(common);
  expect(sent[0]!.body).toBeNull();
  for (const [index, start] of ['address%5Bcity%5D=S%C3%A3o%20Paulo&', 'id=7&', 'id=8&'].entries()) {
    const { url, body, type } = sent[index + 1]!;
    expect(url).toBe(`${shop.apiHost}/api/v1/check.json`);
    expect(body?.startsWith(start)).toBe(true);
    expect(body).toMatch(common);
    expect(type).toMatch(/^application\/x-www-form-urlencoded/);
  }
});

test('sends cookies to the API from another origin, and none for a page', async ({ page, shop, context }) => {
  const run = await openConsole(page, shop);
  const { hostname } = new URL(shop.apiHost);
  await context.addCookies([{ name: 'visit', value: '1', domain: hostname, path: '/', sameSite: 'None', secure: true }]);
  const cookiesOf = async (line: string) => {
    const [request, answer] = await Promise.all([page.waitForEvent('requestfinished', request => request.url().includes('check')), run(line)]);
    return { answer, cookies: (await request.allHeaders())['cookie'] };
  };
  expect(await cookiesOf(`Sarvik.check()`)).toMatchObject({ cookies: expect.stringContaining('visit=1') });
  expect(await cookiesOf(`Sarvik._getHTTP('check.json')`)).toEqual({ answer: expect.stringContaining('"result":'), cookies: undefined });
});

test('fails with the status and the text of the server', async ({ page, shop }) => {
  const run = await openConsole(page, shop);
  await shop.api.rule({ path: 'check', status: 503, body: 'closed for today', times: 1 });
  expect(await run(failureOf('Sarvik.check()'))).toMatchObject({ status: 503, responseText: 'closed for today' });

  await shop.api.rule({ path: 'check', status: 200, body: '<html>', times: 1 });
  expect(await run(failureOf('Sarvik.check()'))).toEqual({ status: 200, statusText: 'parsererror', responseText: '<html>' });

  await shop.api.rule({ path: 'check', drop: true, times: 2 });
  expect(await run(failureOf('Sarvik.check()'))).toEqual({ status: 0, statusText: 'error', responseText: '' });
});

test('can be aborted while it waits, and not afterwards', async ({ page, shop }) => {
  const run = await openConsole(page, shop);
  await shop.api.rule({ path: 'check', delay_ms: 10_000, times: 1 });
  expect(await run(`(() => { const request = Sarvik.check(); setTimeout(() => request.abort(), 50); return ${failureOf('request')}; })()`)).toEqual({
    status: 0,
    statusText: 'abort',
    responseText: '',
  });
  expect(await run(`(async () => { const request = Sarvik.check(); await request; request.abort(); return request; })()`)).toMatchObject({ result: 0 });
});

test('raises no error on the page when a report fails that nobody waits for', async ({ page, shop }) => {
  const run = await openConsole(page, shop);
  const errors: string[] = [];
  page.on('pageerror', error => errors.push(error.message));
  await shop.api.rule({ path: 'widget_stat', status: 500 });
  await run(`void Sarvik.widgetStat.event('shop', 'opened')`);
  // The next failure is waited for, so it does show: the listener works, and the report had its time.
  await run(`void Sarvik.widgetStat.event('shop', 'closed').then(() => undefined)`);
  await expect.poll(() => errors).toHaveLength(1);
});
