import { build } from 'esbuild';
import { access } from 'node:fs/promises';
import { type IncomingMessage, type ServerResponse } from 'node:http';
import { fileURLToPath } from 'node:url';

/**
 * Serves stand-ins for the scripts of other companies, so that maps and payments can be used and tested here:
 * `maps.ts` answers as "/providers/maps.js". The development values in `settings.ts` point there. Each is bundled
 * when it is asked for; a reload shows a change.
 */
export async function serveProviders(request: IncomingMessage, response: ServerResponse): Promise<boolean> {
  const name = /^\/providers\/(\w+)\.js(\?|$)/.exec(request.url ?? '')?.[1];
  const file = name && fileURLToPath(new URL(`${name}.ts`, import.meta.url));
  if (!file || !(await exists(file))) return false;
  const { outputFiles } = await build({ entryPoints: [file], bundle: true, format: 'iife', target: 'es2022', minify: true, write: false });
  response.writeHead(200, { 'content-type': 'text/javascript; charset=utf-8', 'cache-control': 'no-cache', 'access-control-allow-origin': '*' });
  response.end(outputFiles[0]!.text);
  return true;
}

function exists(file: string): Promise<boolean> {
  return access(file).then(
    () => true,
    () => false,
  );
}
