/**
 * A shop of one's own on the stand-in API, for one test.
 *
 *     const api = await createScope(apiUrl);
 *     await api.rule({ path: 'cart/customer', delay_ms: 300, times: 1 });
 *     // … the page under test runs with `api.key` as its API key …
 *     expect(await api.requests('transactions')).toHaveLength(1);
 */
import { type ReceivedRequest, type Rule } from './scopes.ts';

export type { ReceivedRequest, Rule } from './scopes.ts';

export interface ApiScope {
  /** The API key of pages that belong to this scope. */
  key: string;
  /**
   * For `context.addCookies([api.cookie])`: claims the calls that carry no API key too, such as the embed script's
   * first ping.
   */
  cookie: { name: string; value: string; url: string; sameSite: 'Lax' };
  /** A fresh shop without rules and without received requests. */
  reset(): Promise<void>;
  /** Delays, fails or changes the next matching calls; of several that fit, the newest holds. */
  rule(rule: Omit<Rule, 'path'> & { path: string | RegExp }): Promise<void>;
  clearRules(): Promise<void>;
  /** What a bottle costs from now on, in dollars. */
  setPrice(optionId: number, price: number): Promise<void>;
  /** What arrived so far, in order. `path` is a part of the path. */
  requests(path?: string): Promise<ReceivedRequest[]>;
  clearRequests(): Promise<void>;
  /** The mails and text messages that the shop has sent. */
  messages(): Promise<string[]>;
  /** Forgets the scope; later calls with its key reach the default shop. */
  remove(): Promise<void>;
}

export async function createScope(apiUrl: string): Promise<ApiScope> {
  const { key } = (await send(apiUrl, 'POST', 'scope')) as { key: string };
  const control = (method: string, path: string, body?: unknown) => send(apiUrl, method, path, body, key);

  return {
    key,
    cookie: { name: 'test_scope', value: key, url: apiUrl, sameSite: 'Lax' },
    reset: async () => void (await control('POST', 'reset')),
    rule: async ({ path, ...rule }) => void (await control('POST', 'rules', { ...rule, path: typeof path === 'string' ? path : `/${path.source}/` })),
    clearRules: async () => void (await control('DELETE', 'rules')),
    setPrice: async (option_id, price) => void (await control('POST', 'prices', { option_id, price })),
    requests: async (path = '') => (await control('GET', `requests?path=${encodeURIComponent(path)}`)) as ReceivedRequest[],
    messages: async () => (await control('GET', 'messages')) as string[],
    clearRequests: async () => void (await control('DELETE', 'requests')),
    remove: async () => void (await control('DELETE', 'scope')),
  };
}

async function send(apiUrl: string, method: string, path: string, body?: unknown, scope = ''): Promise<unknown> {
  const url = new URL(`/__test/${path}`, apiUrl);
  url.searchParams.set('test_scope', scope);
  const response = await fetch(url, { method, body: body === undefined ? undefined : JSON.stringify(body) });
  if (!response.ok) throw new Error(`The stand-in API refused ${method} ${url.pathname}: ${await response.text()}`);
  return response.json();
}
