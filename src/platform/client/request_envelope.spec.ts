import { expect, it, vi } from 'vitest';
import { requestEnvelope } from './request_envelope';

it('fails like a request without an answer when the line breaks within the answer', async () => {
  const broken = new ReadableStream({ start: stream => stream.error(new TypeError('network error')) });
  vi.stubGlobal('fetch', async () => new Response(broken));
  await expect(requestEnvelope('https://api.example/api/v1/check.json', { method: 'GET' })).rejects.toEqual({ status: 0 });
});
