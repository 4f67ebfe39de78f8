import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { settings, type Settings } from '../settings.ts';

/** The settings of a build: the development values, unless the environment names others. */
export function readBuildSettings(environment: NodeJS.ProcessEnv): Settings {
  const changed: Partial<Record<keyof Settings, unknown>> = {};
  for (const key of Object.keys(settings) as (keyof Settings)[]) {
    const text = environment[environmentName(key)];
    if (text !== undefined) changed[key] = parseAs(settings[key], text, environmentName(key));
  }
  return { ...settings, buildTag: [currentCommit(), hashOfSources(changed)].filter(Boolean).join('-'), ...changed } as Settings;
}

/** `apiHostProduction` -> `ORVALIA_API_HOST_PRODUCTION` */
function environmentName(key: string): string {
  return `ORVALIA_${key.replace(/[A-Z]/g, letter => `_${letter}`).toUpperCase()}`;
}

function parseAs(example: unknown, text: string, name: string): unknown {
  if (Array.isArray(example))
    return text
      .split(',')
      .map(item => item.trim())
      .filter(Boolean);
  if (typeof example === 'boolean') return text === 'true';
  if (typeof example === 'number') {
    const number = Number(text);
    if (Number.isNaN(number)) throw new Error(`${name} must be a number, got: ${text}`);
    return number;
  }
  return text;
}

const ROOT = fileURLToPath(new URL('..', import.meta.url));

/** Browsers keep what they have got under a tag for good. So one commit built with another key, or with a change by hand, has another. */
function hashOfSources(changedSettings: object): string {
  const hash = createHash('sha256').update(JSON.stringify(changedSettings));
  for (const part of ['settings.ts', 'package-lock.json', 'tools', 'src']) {
    const path = join(ROOT, part);
    const files = statSync(path).isFile() ? [path] : readdirSync(path, { recursive: true, encoding: 'utf8' }).map(file => join(path, file));
    for (const file of files.sort()) if (statSync(file).isFile()) hash.update(readFileSync(file));
  }
  return hash.digest('hex').slice(0, 8);
}

function currentCommit(): string | undefined {
  try {
    return execFileSync('git', ['rev-parse', '--short', 'HEAD'], { encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] }).trim();
  } catch {
    return undefined; // built from an archive without its history
  }
}
