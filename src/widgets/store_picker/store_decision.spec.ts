import { expect, it } from 'vitest';
import { addressFor, decide, sortMerchants } from './store_decision';

const chain = () => [
  { id: 101, name: 'Oak' },
  { id: 102, name: 'Ash' },
  { id: 103, name: 'Elm', onboarding_state: 'pending' },
];
const SITE = 'https://shop.example:10200';

it.each<[string, number | undefined, string, string, boolean?]>([
  ['the remembered store stands', 101, '/', 'confirm 101'],
  ['the page names it, too', 101, '/store/101', 'confirm 101'],
  ['the address asks for another', 101, '/?merchant-id=102#top', 'choose 102'],
  ['the address asks for another, but is older than the choice', 101, '/?merchant-id=102', 'choose 101', true],
  ['the address names another by the way', 101, '/store/102', 'choose 101'],
  ['a longer number is no store', 101, '/product/1020', 'confirm 101'],
  ['the address asks for one that is closed', 101, '/?merchant-id=103', 'confirm 101'],
  ['the remembered store has closed', 103, '/', 'ask'],
  ['nobody knows', undefined, '/', 'ask'],
])('when %s', (_, currentId, path, expected, isOld = false) => {
  const decision = decide(sortMerchants(currentId, chain()), SITE + path, () => isOld);
  expect('store' in decision ? `${decision.what} ${decision.store.id}` : decision.what).toBe(expected);
});

it('asks nobody in a chain of one open store', () => {
  expect(decide(sortMerchants(undefined, chain().slice(1)), `${SITE}/`, () => false)).toMatchObject({ what: 'choose', store: { id: 102 } });
});

it('puts the chosen store into the address, and leaves the port alone', () => {
  const stores = [{ id: '101' }, { id: '102' }, { id: 'AB12' }];
  expect(addressFor({ id: '101' }, stores, `${SITE}/102/1020?merchant-id=102#/ab12`)).toBe(`${SITE}/101/1020?merchant-id=101#/101`);
});
