/**
 * All code that we ship uses these in place of the globals, see tools/build.ts: an old site may have put something else
 * there. bluebird's promise can't be extended, prototype.js's `Array.from` knows no iterables.
 */
const OwnPromise = (async () => undefined)().constructor;

function arrayFrom(list: Iterable<unknown> | ArrayLike<unknown>, change: (value: unknown, index: number) => unknown = value => value): unknown[] {
  const items = Symbol.iterator in Object(list) ? [...(list as Iterable<unknown>)] : [...Array.prototype.slice.call(list)];
  return items.map((value, index) => change(value, index));
}

export { OwnPromise as Promise, arrayFrom as 'Array.from' };

/** The module application, which another tool builds, reads them from the window. */
export function publishLanguage(): void {
  Object.assign(window, { orvaliaLanguage: { Promise: OwnPromise, arrayFrom } });
}
