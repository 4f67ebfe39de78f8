import { defineConfig } from 'vitest/config';
import base from './vitest-base.config.ts';

/** The plain layer and the tools; components run through `ng test`. */
export default defineConfig({
  test: {
    include: ['src/{platform,widgets,pages}/**/*.spec.ts', 'dev/**/*.spec.ts', 'tools/**/*.spec.ts', 'phone/{,make/}*.spec.ts'],
    environment: 'jsdom',
    environmentOptions: { jsdom: { url: 'https://shop.example/' } },
    restoreMocks: true,
    setupFiles: ['tools/patient_tests.ts'],
    ...base.test,
  },
});
