/**
 * Runs first in every classic script, see tools/build.ts, which also lets all code that we ship use these in place of
 * the globals: an old site may have put something else there. bluebird's promise can't be extended, prototype.js's
 * `Array.from` knows no iterables.
 */
const language = {
  Promise: (async () => undefined)().constructor,
  arrayFrom: (list: Iterable<unknown> | ArrayLike<unknown>, change: (value: unknown, index: number) => unknown = value => value) => {
    const items = Symbol.iterator in Object(list) ? [...(list as Iterable<unknown>)] : [...Array.prototype.slice.call(list)];
    return items.map((value, index) => change(value, index));
  },
};

// Module scripts read it by this name.
Object.assign(window, { orvaliaLanguage: language });

export {};
