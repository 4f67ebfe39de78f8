// @vitest-environment node
import { createServer, request } from 'node:http';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { settings } from '../settings.ts';
import { startApiServer, type ApiServer } from './api/server.ts';
import { startMerchantSite } from './merchant_site/server.ts';
import { listen, type RunningServer } from './static_server.ts';

const { apiHostProduction, widgetHostProduction } = settings;
const reached: string[] = [];
let api: ApiServer, site: RunningServer, stranger: RunningServer;

beforeAll(async () => {
  api = await startApiServer({ port: 0 });
  site = await startMerchantSite({ port: 0, replace: new Map([[apiHostProduction, api.url]]) });
  stranger = await listen(
    createServer(({ url }, response) => void (reached.push(url!), response.end())),
    0,
  );
});
afterAll(() => Promise.all([api, site, stranger].map(server => server.close())));

/** Sends a call as a browser does for a page of that origin. Answers the status. */
function send(method: string, server: { url: string }, path: string, headers: Record<string, string>): Promise<number> {
  const { hostname, port } = new URL(server.url);
  return new Promise((resolve, reject) => {
    request({ hostname, port, path, method, headers }, answer => resolve(answer.resume().statusCode!))
      .on('error', reject)
      .end();
  });
}

it.each([
  ['POST', 'the shop', 200, 200],
  ['POST', widgetHostProduction, 200, 200],
  ['POST', undefined, 200, 200],
  ['POST', 'https://stranger.example', 403, 403],
  ['DELETE', 'http://foreign.localhost', 403, 403],
  ['POST', 'null', 403, 403],
  ['GET', undefined, 200, 200],
  ['GET', 'https://stranger.example', 403, 200],
])('%s from %s answers %i through the shop, and %i at the API itself', async (method, origin, atShop, atApi) => {
  const headers: Record<string, string> = origin ? { origin: origin === 'the shop' ? site.url : origin } : {};
  const path = method === 'GET' ? '/api/v1/check.json' : '/api/v1/users/customer/logout.json';
  expect([await send(method, site, path, headers), await send(method, api, path, headers)]).toEqual([atShop, atApi]);
});

it('the shop passes calls on to the API and to nobody else', async () => {
  const { host } = new URL(stranger.url);
  expect(await send('GET', site, `//${host}/api/v1/check.json`, { cookie: 'sarvik_session=1' })).toBe(200);
  expect(await send('GET', site, `${stranger.url}/api/v1/check.json`, {})).toBe(200);
  expect(reached).toEqual([]);
});
