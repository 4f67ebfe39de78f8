import { findProgram, installPackages } from './programs.ts';

export const NO_WEBKIT = "Safari's engine is not here (on Debian: apt-get install webkit2gtk-driver xvfb), so nothing was bought in it.";

/** What drives Safari's engine on Linux, and a screen for it where the machine has none. */
export function findWebKit(): { driver: string; screen: string | undefined } | undefined {
  const driver = findProgram('WebKitWebDriver');
  const screen = process.env['DISPLAY'] ? undefined : findProgram('Xvfb');
  return driver && (screen || process.env['DISPLAY']) ? { driver, screen } : undefined;
}

/** As root on Debian, installs it when it is missing. */
export function installWebKit(): boolean {
  if (!findWebKit()) installPackages("Safari's engine", '--no-install-recommends', 'webkit2gtk-driver', 'xvfb');
  return findWebKit() !== undefined;
}
