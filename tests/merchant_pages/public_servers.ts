import { requireChromium } from '../../tools/chromium.ts';

/**
 * Browser options for `test.use()` at the top of a file: our servers count as public ones, as they are for merchants. A
 * page without https on another host than localhost may not ask localhost for anything.
 */
export const WITH_PUBLIC_SERVERS = {
  launchOptions: {
    executablePath: requireChromium(),
    args: [`--ip-address-space-overrides=${[process.env['TEST_API'], process.env['TEST_WIDGETS']].flatMap(asPublic).join(',')}`],
  },
};

function asPublic(address = 'http://localhost:0'): string[] {
  const { port } = new URL(address);
  return [`127.0.0.1:${port}=public`, `[::1]:${port}=public`];
}
