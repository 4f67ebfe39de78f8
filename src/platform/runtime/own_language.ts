/**
 * All code that we ship uses these in place of the globals, see tools/build.ts: an old site may have put something else
 * there. bluebird's promise can't be extended, prototype.js's `Array.from` knows no iterables, and its arrays and texts once
 * wrote themselves as JSON, which `JSON.stringify` takes for a text and writes again. MooTools' `Event` only wraps another.
 */
const OwnPromise = (async () => undefined)().constructor;
const OwnEvent = document.createEvent('Event').constructor;

function arrayFrom(list: Iterable<unknown> | ArrayLike<unknown>, change: (value: unknown, index: number) => unknown = value => value): unknown[] {
  const items = Symbol.iterator in Object(list) ? [...(list as Iterable<unknown>)] : [...Array.prototype.slice.call(list)];
  return items.map((value, index) => change(value, index));
}

const { stringify: write } = JSON;
const PROTOTYPES: object[] = [Array, String, Number, Boolean, Object].map(type => type.prototype as object);

function stringify(...given: Parameters<typeof write>): string {
  const changed = PROTOTYPES.filter(prototype => Object.hasOwn(prototype, 'toJSON')).map(
    prototype => [prototype, Reflect.get(prototype, 'toJSON') as unknown] as const,
  );
  for (const [prototype] of changed) Reflect.deleteProperty(prototype, 'toJSON');
  try {
    return write(...given);
  } finally {
    for (const [prototype, toJSON] of changed) Reflect.set(prototype, 'toJSON', toJSON);
  }
}

export { OwnPromise as Promise, OwnEvent as Event, arrayFrom as 'Array.from', stringify as 'JSON.stringify' };

/** The module application, which another tool builds, reads them from the window. */
export function publishLanguage(): void {
  Object.assign(window, { orvaliaLanguage: { Promise: OwnPromise, Event: OwnEvent, arrayFrom, stringify } });
}
