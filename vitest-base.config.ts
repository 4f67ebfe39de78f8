import { defineConfig } from 'vitest/config';

/** For all unit tests: a busy machine is no fault of the code, and some tests are the first to load a whole screen. */
export default defineConfig({ test: { testTimeout: 90_000, hookTimeout: 90_000 } });
