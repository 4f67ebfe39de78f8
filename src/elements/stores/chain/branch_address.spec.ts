import { expect, it } from 'vitest';
import { getStoreLocatorURLBranch, unifyBranchName } from './branch_address';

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
