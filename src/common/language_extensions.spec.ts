import { expect, it } from 'vitest';
import { contains, format, isBlank, isObjectBlank, isPresent } from './language_extensions';

it.each([
  ['{0} of {1}', ['a'], 'a of {1}'],
  ['{01}{1}{1}', ['a', 'b'], '{01}bb'],
  ['{0}', [null], 'null'],
])('formats %j with %j', (text, values, result) => {
  expect(format(text, values)).toBe(result);
});

it.each<[unknown, boolean, boolean]>([
  [0, true, true],
  [7, true, true],
  [false, true, true],
  [null, true, true],
  ['', true, true],
  [[], true, true],
  [{}, true, true],
  ['a', false, false],
  [() => undefined, false, false],
  [[null], false, true],
  [{ a: null, b: '' }, true, true],
  [{ a: [] }, false, true],
  [{ a: { b: null } }, false, true],
  [{ length: 0, a: 1 }, true, false],
])('%j is blank on its first level: %s, on all levels: %s', (value, onFirst, onAll) => {
  expect([isBlank(value), isPresent(value), isObjectBlank(value)]).toEqual([onFirst, !onFirst, onAll]);
});

it('tells a number from its text', () => {
  expect([contains(['1'], 1), contains([1], 1)]).toEqual([false, true]);
});
