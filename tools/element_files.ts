/**
 * Which files of the module application each element needs. A browser finds them one after the other, each named by the
 * one before; the registration script knows them all and asks for them at once.
 */
import { readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { ELEMENTS } from './element_table.ts';

interface BundlerStats {
  outputs: Record<string, { entryPoint?: string; imports: { path: string; kind: string }[] }>;
}

export interface ElementFiles {
  /** What every element needs. */
  shared: string[];
  own: Record<string, string[]>;
}

const SHARED_ENTRY = 'scripts/module_application.ts';

/** Reads the statistics that the Angular builder leaves in the folder, and removes them. */
export async function readElementFiles(folder: string): Promise<ElementFiles> {
  const file = join(folder, 'browser-stats.json');
  const { outputs } = JSON.parse(await readFile(file, 'utf8')) as BundlerStats;
  await rm(file);

  const outputOf = new Map(Object.entries(outputs).map(([name, { entryPoint }]) => [entryPoint, name]));
  const collect = (name: string | undefined, found: Set<string>): Set<string> => {
    if (!name || found.has(name)) return found;
    found.add(name);
    for (const { path, kind } of outputs[name]?.imports ?? []) if (kind === 'import-statement') collect(path, found);
    return found;
  };
  const shared = collect(outputOf.get(SHARED_ENTRY), new Set());
  const own = Object.entries(ELEMENTS).map(([key, load]) => [key, [...collect(outputOf.get(entryOf(load)), new Set()).difference(shared)]]);
  return { shared: [...shared], own: Object.fromEntries(own) as ElementFiles['own'] };
}

/** `() => import('./core/ui/share/share')` -> `scripts/widget_elements/core/ui/share/share.ts` */
function entryOf(load: () => unknown): string {
  return `scripts/widget_elements/${/import\(['"]\.\/(.+?)['"]\)/.exec(String(load))?.[1]}.ts`;
}
