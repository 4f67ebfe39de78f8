import type { Page } from '@playwright/test';
import { buildSync } from 'esbuild';
import { fileURLToPath } from 'node:url';
import type { Shop } from '../rig.ts';

const SCRIPT = buildSync({
  stdin: {
    contents: `import { installSarvik } from './sarvik'; installSarvik();`,
    resolveDir: fileURLToPath(new URL('../../src/platform/client', import.meta.url)),
  },
  bundle: true,
  format: 'iife',
  write: false,
}).outputFiles[0]!.text;

/** Evaluates a line as typed into the browser's console; a promise gives what it settles with. */
export type Console = <Answer = unknown>(line: string) => Promise<Answer>;

/** A page on the merchant's origin whose `Sarvik` speaks to this test's shop. */
export async function openConsole(page: Page, shop: Shop): Promise<Console> {
  await shop.open('');
  await page.addScriptTag({ content: SCRIPT });
  await page.evaluate(`Sarvik.setAPIHostByOrigin('${shop.apiHost}'); Sarvik.setAPIKey('${shop.api.key}')`);
  return line => page.evaluate(line);
}
