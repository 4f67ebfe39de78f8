// @vitest-environment node
import { expect, test } from 'vitest';
import { search } from './gazetteer.ts';

test.each([
  ['12 elm st', '12|Elm St||New York|NY|10024'],
  ['742 Evergreen Terrace, Springfield, IL 62704, USA', '742|Evergreen Terrace||Springfield|IL|62704'],
  ['742 evergreen terrace apt 4B springfield illinois', '742|Evergreen Terrace|4B|Springfield|IL|'],
  ['12345 Main St Austin, TX 78701-1234', '12345|Main St||Austin|TX|78701'],
  ['12 Elm Ct', '12|Elm Ct||New York|NY|10024'],
  ['88 Boerum Pl, Brooklyn', '88|Boerum Pl||Brooklyn|NY|11201'],
  ['58 Prince St, Queens, NY 10012', '58|Prince St||New York|NY|10012'],
  ['Hauptstraße 5', '5|Hauptstraße||New York|NY|10024'],
  ['Austin, TX', '|||Austin|TX|'],
  ['Chianti', undefined],
])('finds %s', (text, address) => {
  const [found] = search(text);
  expect(found && [found.number, found.street, found.apt, found.city, found.state, found.zipcode].join('|')).toBe(address);
});
