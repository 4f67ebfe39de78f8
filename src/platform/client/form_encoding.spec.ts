import { expect, it } from 'vitest';
import { encodeForm } from './form_encoding';

it.each([
  [{ text: 'pinot noir & co', page: 2 }, 'text=pinot%20noir%20%26%20co&page=2'],
  [{ address: { city: 'Rome', location: { lat: 1.5 } } }, 'address[city]=Rome&address[location][lat]=1.5'],
  [{ ids: [7, 'b'] }, 'ids[]=7&ids[]=b'],
  [
    { 'additional_properties[brand][]': ['a', 'b'], 'merchant_fields[]': 'id' },
    'additional_properties[brand][]=a&additional_properties[brand][]=b&merchant_fields[]=id',
  ],
  [{ products: [{ id: 1 }, { id: 2, tags: ['x'] }] }, 'products[0][id]=1&products[1][id]=2&products[1][tags][]=x'],
  [{ grid: [[1, 2], [], [3]] }, 'grid[0][]=1&grid[0][]=2&grid[2][]=3'],
  [{ is_a_gift: false, now: true }, 'is_a_gift=false&now=true'],
  [{ a: null, b: undefined, c: '', d: 0, e: [null] }, 'a=&b=&c=&d=0&e[]='],
  [{ empty: {}, none: [] }, ''],
])('writes %j', (record, expected) => {
  const encoded = encodeForm(record);
  expect(encoded.replaceAll('%5B', '[').replaceAll('%5D', ']')).toBe(expected);
  expect(encoded).not.toMatch(/[[\]]/);
});

it('sends a birthday as the day that the shopper chose', () => {
  const encoded = encodeForm({ date_of_birth: new Date(1990, 2, 5) });
  expect(decodeURIComponent(encoded)).toContain('Mar 05 1990 00:00:00');
});
