import { expect, it } from 'vitest';
import { isOldAddress } from './old_address';

it('is asked for once per visit, with one answer for all who ask, and leaves the page’s own state alone', () => {
  window.history.replaceState({ scroll: 12 }, '', '/stores?merchant-id=101');
  expect([isOldAddress(), isOldAddress()]).toEqual([false, false]);
  expect(window.history.state).toMatchObject({ scroll: 12 });
  const { state } = window.history;
  window.history.pushState(null, '', '/stores?merchant-id=102');
  expect(isOldAddress()).toBe(false);
  // As Back does.
  window.history.replaceState(state, '', '/stores?merchant-id=101');
  expect(isOldAddress()).toBe(true);
  window.history.replaceState('a text', '', '/');
  expect([isOldAddress(), window.history.state]).toEqual([false, 'a text']);
});
