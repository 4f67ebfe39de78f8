import { beforeEach, vi } from 'vitest';

// Files of tests share a window, in an order that nobody knows. What one has left there is no business of the next.
const shared = window as unknown as Record<string | symbol, unknown>;
for (const name of ['orvaliaWidget', 'ovGlobalConfig', Symbol.for('orvalia')]) delete shared[name];
document.body.replaceChildren();
history.replaceState(null, '', '/');
// A clock left at 1970 makes everybody's birthday a day to come.
vi.useRealTimers();
vi.unstubAllGlobals();
vi.unstubAllEnvs();
vi.restoreAllMocks();

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
  for (const [name] of document.cookie.matchAll(/[^;=\s]+(?==)/g)) document.cookie = `${name}=; max-age=0; path=/`;
});
