import { describe, expect, it, vi } from 'vitest';
import { isAllowedEmbedder } from './find_embedder';

const SHOP = 'https://merchant.example';

/** A page of the widget host in a frame whose surroundings tell this much. */
async function framedPage({ ancestor, referrer = '' }: { ancestor?: string; referrer?: string }) {
  vi.resetModules();
  Reflect.deleteProperty(window, Symbol.for('orvalia'));
  const { origin } = window;
  vi.stubGlobal('parent', {
    get location() {
      throw new DOMException('Blocked a frame from accessing a cross-origin frame.');
    },
  });
  vi.stubGlobal('location', { origin, ancestorOrigins: ancestor && [ancestor] });
  vi.spyOn(document, 'referrer', 'get').mockReturnValue(referrer);
  const { settings } = await import('../../../settings');
  settings.allowedEmbedders = [SHOP];
  return (await import('./find_embedder')).findEmbedder();
}

const hear = (origin: string) => window.dispatchEvent(Object.assign(new Event('message'), { source: window.parent, origin }));

describe('the embedder', () => {
  it.each([
    ['the ancestor origins', { ancestor: SHOP, referrer: 'https://other.example/' }, SHOP],
    ['the referrer', { referrer: `${SHOP}/wine?red` }, SHOP],
    ['nobody, when the site is not allowed', { ancestor: 'https://evil.example' }, null],
    ['nobody yet, when the browser hides it', {}, undefined],
    ['nobody yet, when the frame has moved between its own pages', { referrer: `${window.origin}/other_page` }, undefined],
  ])('is known from %s', async (_, surroundings, origin) => {
    expect((await framedPage(surroundings)).origin).toBe(origin);
  });

  it.each([
    ['settled by the first message when the browser hides it', [SHOP, 'https://evil.example'], SHOP],
    ['unheard when that comes from a site that is not allowed', ['https://evil.example', SHOP], null],
  ])('is %s', async (_, origins, origin) => {
    const embedder = await framedPage({});
    origins.forEach(hear);
    expect(embedder.origin).toBe(origin);
  });
});

it.each([
  ['https://shop.example', 'https://shop.example', true],
  ['https://shop.example', 'https://shop.example.evil.com', false],
  ['https://*.shop.example', 'https://wine.shop.example', true],
  ['https://*.shop.example', 'https://a.b.shop.example', false],
  ['http://localhost:*', 'http://localhost:8080', true],
  ['http://localhost:*', 'http://localhost', true],
  ['http://localhost:*', 'http://foreign.localhost:8080', false],
  ['*', 'https://any.example', true],
  ['*', 'null', false],
])('"%s" admits %s: %s', (pattern, origin, isAllowed) => {
  expect(isAllowedEmbedder(origin, [pattern])).toBe(isAllowed);
});
