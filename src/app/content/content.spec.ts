import { expect, it } from 'vitest';
import { linkedName } from './linked_name';
import { mailAddress } from './mail_address';

it('writes a letter that names store and phone, whatever they are called', () => {
  const address = new URL(
    mailAddress('help@example.com', 'Ben & Jerry', '12', { platform: 'iOS', model: '15', manufacturer: 'A', version: '18', isVirtual: false }),
  );
  expect(address.searchParams.get('subject')).toBe('Ben & Jerry');
  expect(address.searchParams.get('body')).toContain('Ben & Jerry v.12,\r\nModel: 15, Platform: iOS, Version: 18, Manufacturer: A');
});

it.each([
  ['2 oz Gin (dry)', 'Gin (dry)', ['2 oz ', 'Gin (dry)', '']],
  ['Soda', 'Gin', ['', 'Soda', '']],
  ['Ice', undefined, ['Ice', '', '']],
])('links the bottle in "%s"', (ingredient, product, parts) => {
  expect(linkedName(ingredient, product)).toEqual(parts);
});
