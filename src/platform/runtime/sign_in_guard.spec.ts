import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { settings } from '../../../settings';
import { canSignInHere } from './sign_in_guard';

vi.mock('./embedder', async load => ({ ...(await load<object>()), isFramed: () => true }));
vi.mock('./find_embedder', () => ({ readEmbedderOrigin: () => 'https://wines.example' }));
vi.mock('./remote_calls', () => ({ callRemote: () => Promise.resolve({ ov_global_config: { webId: 'wines' } }) }));

const { allowedEmbedders } = settings;
beforeEach(() => {
  settings.allowedEmbedders = ['*'];
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockReturnValue();
});
afterEach(() => {
  settings.allowedEmbedders = allowedEmbedders;
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const answerOf = (website: string) => Response.json({ result: 0, data: { merchant_configs: [{ merchant: { website } }] } });

it.each<[string, () => Response | Promise<Response>, unknown]>([
  ['a merchant’s site', () => answerOf('http://www.wines.example/'), true],
  ['a site that the API server doesn’t know', () => answerOf('https://other.example'), false],
  ['a merchant whom it doesn’t know', () => new Response('', { status: 404 }), false],
  ['a site while the API server is away', () => Promise.reject(new TypeError()), 'no answer'],
  ['a site while the API server is busy', () => new Response('', { status: 503 }), 'no answer'],
])('tells whether somebody may sign in on %s', async (_, answer, expected) => {
  vi.stubGlobal('fetch', () => Promise.resolve(answer()));
  const told = canSignInHere().catch(() => 'no answer');
  await vi.advanceTimersByTimeAsync(30_000);
  expect(await told).toBe(expected);
});
