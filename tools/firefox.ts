import { findProgram, installPackages } from './programs.ts';

export const NO_FIREFOX = 'Firefox is not here (on Debian: apt-get install firefox-esr), so nothing was bought in it.';

export const findFirefox = () => findProgram('firefox-esr', 'firefox');

/** As root on Debian, installs it when it is missing. */
export function installFirefox(): boolean {
  if (!findFirefox()) installPackages('Firefox', '--no-install-recommends', 'firefox-esr');
  return findFirefox() !== undefined;
}
