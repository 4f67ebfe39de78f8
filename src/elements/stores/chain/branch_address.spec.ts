import { afterEach, expect, it } from 'vitest';
import { getStoreLocatorURLBranch, maySwitchToBranch, unifyBranchName } from './branch_address';

afterEach(() => history.replaceState(null, ''));

it.each([
  ['/store-locator/main-street', 'main-street'],
  ['/en/store-locator/main-street', 'main-street'],
  ['/store-locator/hearth-%26-vine', 'hearth-&-vine'],
  ['/store-locator/50%-off', '50%-off'],
  ['/store-locator/main-street/', 'main-street'],
  ['/store-locator', ''],
  ['/store-locator/', ''],
  ['/shop', ''],
])('reads the branch of %s', (path, slug) => expect(getStoreLocatorURLBranch(path)).toBe(slug));

it('writes every blank of a name as a dash', () => expect(unifyBranchName('Oak  Avenue')).toBe('oak--avenue'));

it('switches once per visit, and leaves the page’s own state alone', () => {
  history.replaceState({ scroll: 12 }, '');
  expect([maySwitchToBranch('oak'), maySwitchToBranch('oak')]).toEqual([true, false]);
  expect(history.state).toMatchObject({ scroll: 12 });
  history.pushState(null, '');
  expect(maySwitchToBranch('oak')).toBe(true);
});
