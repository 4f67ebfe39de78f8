import { expect, it } from 'vitest';
import { type ApiCalls } from '../../common/api/api_calls';
import { findClub } from './find_club';

it.each([
  ['in a chain, by the address of a store', 100, 101, '601', '100'],
  ['of the store alone', 100, 101, '7', '101'],
  ['without a chain', 101, 101, '7', '101'],
  ['nowhere', 100, 101, '8', undefined],
])('finds a club %s', async (_, mainMerchantId, storeId, clubId, ownerId) => {
  const clubs: Record<string, object[]> = { 'wine_clubs/100.json': [{ id: 601 }], 'wine_clubs/101.json': [{ id: 7 }] };
  const api = { getJSON: async (path: string) => clubs[path] } as unknown as ApiCalls;
  expect((await findClub(api, { mainMerchantId }, storeId, clubId))?.ownerId).toBe(ownerId);
});
