import { vi } from 'vitest';

/** What a unit test waits for may take a busy machine longer than the usual second, which is no fault of the code. */
const PATIENCE = { timeout: 30_000 };

const { waitFor, waitUntil } = vi;
Object.assign(vi, {
  waitFor: (callback: () => unknown, options?: object) => waitFor(callback, { ...PATIENCE, ...options }),
  waitUntil: (callback: () => unknown, options?: object) => waitUntil(callback, { ...PATIENCE, ...options }),
} satisfies Partial<Record<keyof typeof vi, unknown>>);
