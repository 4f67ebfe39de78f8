import { expect, it } from 'vitest';
import { IN_NATIVE_APP_MODE, IN_UNIT_TEST_MODE } from './constants';

it('knows where it runs', () => {
  expect([IN_NATIVE_APP_MODE, IN_UNIT_TEST_MODE]).toEqual([false, true]);
});
