import { vi } from 'vitest';

/** For tests of calls within one window: jsdom doesn't tell where a message comes from, and is then not trusted. */
export function deliverOwnMessages(): void {
  const post = (data: unknown) => void setTimeout(() => window.dispatchEvent(new MessageEvent('message', { data, source: window, origin: window.origin })));
  vi.spyOn(window, 'postMessage').mockImplementation(post);
}
