import { defineConfig } from '@playwright/test';
import { requireChromium } from '../tools/chromium.ts';

export default defineConfig({
  testDir: '.',
  outputDir: '../test-results',
  globalSetup: './start_servers.ts',
  fullyParallel: true,
  forbidOnly: Boolean(process.env['CI']),
  timeout: 20_000,
  expect: { timeout: 5_000 },
  use: {
    viewport: { width: 1280, height: 800 },
    launchOptions: { executablePath: requireChromium() },
    // The merchant's pages are served by the test itself, which Chromium takes for a public site that calls localhost.
    permissions: ['local-network-access'],
    trace: 'retain-on-failure',
  },
});
