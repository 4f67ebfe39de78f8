/**
 * Which files of the module application each element needs. A browser finds them one after the other, each named by the
 * one before; the registration script knows them all and asks for them at once.
 */
import { readFile, rm } from 'node:fs/promises';
import { join, posix } from 'node:path';

// The table imports components, which only the Angular build can read; the address keeps them out of the tools' types.
const { ELEMENTS } = (await import(new URL('../src/elements/elements.ts', import.meta.url).href)) as { ELEMENTS: Record<string, () => unknown> };

interface BundlerStats {
  outputs: Record<string, { entryPoint?: string; imports: { path: string; kind: string }[] }>;
}

/** Element -> its files, that of its component first. What every element needs stands in the application's main file. */
export type ElementFiles = Record<string, string[]>;

/**
 * The same for the registration script, which carries it to every page: all chunks in one text, and lists of places in it
 * with two digits to the base 36 for each.
 */
export interface PackedElementFiles {
  /** What stands between "chunk-" and ".js", eight characters each. */
  chunks: string;
  /** List -> keys. */
  elements: Record<string, string[]>;
}

export function packElementFiles(files: ElementFiles): PackedElementFiles {
  const namesOf = (files: string[]) => files.flatMap(file => /^chunk-(.{8})\.js$/.exec(file)?.[1] ?? []);
  const chunks = [...new Set(namesOf(Object.values(files).flat()))];
  const elements: PackedElementFiles['elements'] = {};
  for (const [key, list] of Object.entries(files)) {
    const places = namesOf(list).map(name => chunks.indexOf(name).toString(36).padStart(2, '0'));
    (elements[places.join('')] ??= []).push(key);
  }
  return { chunks: chunks.join(''), elements };
}

/** Reads the statistics that the Angular builder leaves in the folder, and removes them. Further entries are file names by key. */
export async function readElementFiles(folder: string, others: Record<string, string> = {}): Promise<ElementFiles> {
  const file = join(folder, 'browser-stats.json');
  const { outputs } = JSON.parse(await readFile(file, 'utf8')) as BundlerStats;
  await rm(file);

  const outputOf = new Map(Object.entries(outputs).map(([name, { entryPoint }]) => [entryPoint, name]));
  const importsOf = (name: string) => (outputs[name]?.imports ?? []).filter(({ kind }) => kind === 'import-statement').map(({ path }) => path);
  const entries = [...Object.entries(ELEMENTS).map(([key, load]) => [key, entryOf(load)] as const), ...Object.entries(others)];
  return Object.fromEntries(entries.map(([key, entry]) => [key, withImports(outputOf.get(entry), importsOf)]));
}

/** A file, and behind it all that it brings along. */
export function withImports(name: string | undefined, importsOf: (name: string) => string[]): string[] {
  const found = new Set(name ? [name] : []);
  // A set also visits what is added meanwhile.
  for (const file of found) for (const imported of importsOf(file)) found.add(imported);
  return [...found];
}

/** `() => import('../common/ui/share/share')` -> `src/common/ui/share/share.ts` */
function entryOf(load: () => unknown): string {
  const path = /import\(['"](\..+?)['"]\)/.exec(String(load))?.[1];
  return `${posix.join('src/elements', String(path))}.ts`;
}
