import { existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { keepEarlierFiles } from './earlier_files.ts';

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'build-'));
  mkdirSync(join(folder, 'phone'));
});
afterEach(() => rmSync(folder, { recursive: true }));

/** A build on that day of January, whose files stay for ten days. */
async function build(day: number, ...files: string[]): Promise<void> {
  for (const file of files) writeFileSync(join(folder, file), '');
  await keepEarlierFiles(folder, files, 10, new Date(2026, 0, day));
}

it('a file stays for so many days after the release that came without it, however old it is', async () => {
  const left = () => ['old.js', 'phone/old.js', 'always.js', 'returning.js', 'stray.js'].filter(file => existsSync(join(folder, file)));
  await build(1, 'old.js', 'phone/old.js', 'always.js', 'returning.js');
  writeFileSync(join(folder, 'stray.js'), ''); // of a build for development
  await build(20, 'always.js');
  expect(left()).toEqual(['old.js', 'phone/old.js', 'always.js', 'returning.js']);
  await build(29, 'always.js', 'returning.js');
  expect(left()).toEqual(['old.js', 'phone/old.js', 'always.js', 'returning.js']);
  await build(31, 'always.js');
  expect(left()).toEqual(['always.js', 'returning.js']);
});

it('the first build that keeps a list leaves the files of the release before', async () => {
  writeFileSync(join(folder, 'released.js'), '');
  await build(1, 'new.js');
  expect(existsSync(join(folder, 'released.js'))).toBe(true);
  await build(12, 'new.js');
  expect(existsSync(join(folder, 'released.js'))).toBe(false);
});

it('a build for the own machine between two releases takes nothing from them, and goes with the next', async () => {
  await build(1, 'released.js', 'always.js');
  for (const file of ['tried.js', 'always.js']) writeFileSync(join(folder, file), '');
  await keepEarlierFiles(folder, ['tried.js', 'always.js'], undefined);
  expect(['released.js', 'tried.js', 'always.js'].filter(file => existsSync(join(folder, file)))).toEqual(['released.js', 'tried.js', 'always.js']);
  await build(20, 'new.js');
  expect(['released.js', 'tried.js', 'always.js'].filter(file => existsSync(join(folder, file)))).toEqual(['released.js', 'always.js']);
});
