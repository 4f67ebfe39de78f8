import { fileURLToPath } from 'node:url';
import { buildSync } from 'esbuild';
import type { Settings } from '../../settings.ts';

export interface InlineCodeOptions {
  settings: Settings;
  development: boolean;
}

/** Compiles a script of src/pages/scripts/ to text for an inline script element. Some draw a sketch, whose styles they bring. */
export function inlineCode(file: string, { settings, development }: InlineCodeOptions, sketchStyles = ''): string {
  const { outputFiles } = buildSync({
    entryPoints: [fileURLToPath(new URL(`scripts/${file}`, import.meta.url))],
    bundle: true,
    write: false,
    format: 'iife',
    target: 'es2022',
    minify: !development,
    legalComments: 'none',
    logLevel: 'warning',
    define: { ORVALIA_IS_BUILT: 'true', ORVALIA_SETTINGS: JSON.stringify(settings), ORVALIA_SKETCH_STYLES: JSON.stringify(sketchStyles) },
  });
  return outputFiles[0]!.text;
}
