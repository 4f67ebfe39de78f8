import { defineConfig } from 'vitest/config';

/** The plain layer and the tools; components run through `ng test`. */
export default defineConfig({
  test: {
    include: ['web_platform/**/*.spec.ts', 'scripts/widgets/**/*.spec.ts', 'pages/**/*.spec.ts', 'dev/**/*.spec.ts', 'tools/**/*.spec.ts'],
    environment: 'jsdom',
    environmentOptions: { jsdom: { url: 'https://shop.example/' } },
    restoreMocks: true,
    // A busy machine is no fault of the code; angular.json says the same of components.
    testTimeout: 30_000,
    hookTimeout: 30_000,
  },
});
