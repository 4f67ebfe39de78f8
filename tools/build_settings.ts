import { execFileSync } from 'node:child_process';
import { settings, type Settings } from '../settings.ts';

/** The settings of a build: the development values, unless the environment names others. */
export function readBuildSettings(environment: NodeJS.ProcessEnv): Settings {
  const changed: Partial<Record<keyof Settings, unknown>> = {};
  for (const key of Object.keys(settings) as (keyof Settings)[]) {
    const text = environment[environmentName(key)];
    if (text !== undefined) changed[key] = parseAs(settings[key], text, environmentName(key));
  }
  return { ...settings, buildTag: currentCommit() ?? settings.buildTag, ...changed } as Settings;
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

function currentCommit(): string | undefined {
  try {
    return execFileSync('git', ['rev-parse', '--short', 'HEAD'], { encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] }).trim();
  } catch {
    return undefined; // built from an archive without its history
  }
}
