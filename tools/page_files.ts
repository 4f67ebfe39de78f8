/**
 * Lets the browser fetch all files of a framed page at once, with the page itself. Without that it learns of the first one
 * only when the page's scripts have run, and of the others from that one.
 */
import { readFile, writeFile } from 'node:fs/promises';
import { join, posix } from 'node:path';
import { MODULE_APPLICATION } from '../src/pages/addresses.ts';
import { importMap, preloadModule } from '../src/pages/layout.ts';
import { WIDGET_PAGES } from '../src/pages/page_table.ts';
import { type ElementFiles } from './element_files.ts';
import { PHONE_FOLDER } from './merge_files.ts';

/** What a module imports as soon as it starts. */
const FIRST_SCREENS = { 'first screen of starter': 'src/app/cart/cart_screen.ts' };

/** Page module -> its source file, as the table of page modules names it, and the first screens. */
export async function pageModuleEntries(root: string): Promise<Record<string, string>> {
  const table = await readFile(join(root, 'src/modules/page_modules.ts'), 'utf8');
  const modules = [...table.matchAll(/^  (\w+): \(\) => import\('(.+?)'\)/gm)].map(([, name, path]) => [name!, `${posix.join('src/modules', path!)}.ts`]);
  return { ...Object.fromEntries(modules), ...FIRST_SCREENS } as Record<string, string>;
}

export async function preloadPageFiles(dist: string, files: ElementFiles): Promise<void> {
  const main = preloadModule(MODULE_APPLICATION);
  await Promise.all(
    WIDGET_PAGES.map(async ({ file, module }) => {
      const names = new Set([...(files[module] ?? []), ...(files[`first screen of ${module}`] ?? [])]);
      const links = [...names].map(name => preloadModule(`app/${name}`));
      const page = join(dist, `${file}.html`);
      if (links.length) await writeFile(page, (await readFile(page, 'utf8')).replace(main, [main, ...links].join('\n')));
    }),
  );

  // The phone app has a copy of its own. A browser without import maps takes the other.
  const phonePage = join(dist, 'store_mobile.html');
  const copy = MODULE_APPLICATION.replace(/(?=[^/]+$)/, `${PHONE_FOLDER}/`);
  const links = [importMap({ [MODULE_APPLICATION]: copy }), preloadModule(copy)].join('\n');
  await writeFile(phonePage, (await readFile(phonePage, 'utf8')).replace(main, links));
}
