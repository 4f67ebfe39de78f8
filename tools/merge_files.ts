/**
 * A card needs 36 files of the module application, most of them tiny, because each holds what exactly the same elements
 * share. On a phone's line every file costs more than its content, so the card's files become a few. Elements without a
 * product then load a little that they don't need.
 */
import { mkdir, rm, writeFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { rolldown, type RolldownBuild } from 'rolldown';
import { withImports, type ElementFiles } from './element_files.ts';

const MAIN = 'main.js';
/** The phone app's own copy of the application, in a folder beside its files. It shares no page with elements, and no cache. */
export const PHONE_FOLDER = 'phone';

/** What a card shares with each of the first two stays apart from the rest: pages without a product show them often. */
const TOGETHER = ['profile-icon', 'single-event-row', 'product'];

const OUTPUT = { minify: { mangle: false, compress: false }, entryFileNames: MAIN, chunkFileNames: 'chunk-[hash].js' } as const;

/** Works on the application's folder; answers with the files that each element needs afterwards. */
export async function mergeFiles(folder: string, elements: ElementFiles): Promise<ElementFiles> {
  const card = new Set(elements['product']);
  const application = await rolldown({ input: join(folder, MAIN), preserveEntrySignatures: 'allow-extension' });
  const { output } = await application.generate({
    ...OUTPUT,
    codeSplitting: {
      groups: [
        { name: 'main', tags: ['$initial'], priority: TOGETHER.length + 1 },
        ...TOGETHER.map((key, index) => {
          const files = card.intersection(new Set(elements[key]));
          return { name: key, test: (file: string) => files.has(basename(file)), priority: TOGETHER.length - index };
        }),
      ],
    },
  });
  await writePhoneCopy(application, folder, elements['phoneApp'] ?? []);
  const chunks = output.filter(part => part.type === 'chunk');
  // The bundler's own helpers are modules as well, but no files.
  const before = chunks.flatMap(({ moduleIds }) => moduleIds).filter(file => file.startsWith(folder));
  await Promise.all(before.map(file => rm(file)));
  await Promise.all(chunks.map(({ fileName, code }) => writeFile(join(folder, fileName), code)));

  const importsOf = (name: string) => chunks.find(({ fileName }) => fileName === name)!.imports.filter(imported => imported !== MAIN);
  const filesOf = ([component]: string[]) =>
    withImports(chunks.find(({ moduleIds }) => moduleIds.some(file => basename(file) === component))!.fileName, importsOf);
  return Object.fromEntries(Object.entries(elements).map(([key, files]) => [key, filesOf(files)]));
}

/** Everything that the app starts with is one file. */
async function writePhoneCopy(application: RolldownBuild, folder: string, files: readonly string[]): Promise<void> {
  const { output } = await application.generate({
    ...OUTPUT,
    codeSplitting: { groups: [{ name: 'main', test: (file: string) => basename(file) === MAIN || files.includes(basename(file)) }] },
  });
  await mkdir(join(folder, PHONE_FOLDER), { recursive: true });
  await Promise.all(output.map(part => part.type === 'chunk' && writeFile(join(folder, PHONE_FOLDER, part.fileName), part.code)));
}
