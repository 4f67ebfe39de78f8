/** Reads an address in a street that the gazetteer lacks, with commas or without. */
import { STATES, stateNamed, stateOfZipcode } from '../../states.ts';
import { type Address } from './gazetteer.ts';

/** What streets end with: without a comma, the town begins behind it. */
const WAYS =
  'street|st|avenue|ave|road|rd|drive|dr|lane|ln|boulevard|blvd|court|ct|place|pl|terrace|ter|way|circle|cir|parkway|pkwy|highway|hwy|trail|trl|square|sq';
const WHOLE_STREET = new RegExp(`^(\\S+ \\S+.*? (?:${WAYS})\\b\\.?(?: (?:[ns][ew]?|[ew])\\b)?) `, 'i');
/** Behind a comma or a whole street, because "Ct" may also be a court. */
const STATE_AT_END = new RegExp(`^(.*?,|\\S+ \\S+ \\S.*?) ?\\b(${STATES.flatMap(({ code, name }) => [name, code]).join('|')})$`, 'i');
/** A house's number may have five digits, too. */
const ZIPCODE = /(?:^(?=\d{5}$)|[ ,]+)(\d{5})(?:-\d{4})?\b/;
const APARTMENT = /[ ,]+(?:#|(?:apt|apartment|unit|suite|ste)\b\.?) ?([\w-]+)/i;
const HOUSE = /^(\d+(?:[-/]\d+)?\p{L}?) (.*\p{L}.*)$/u;
/** Other countries write the number behind the street. */
const NUMBER_BEHIND = /^(\D+) (\d+\p{L}?)$/u;

const STORES_ZIPCODE = '10024';

/**
 * What was left out is that of the postal area, or of the stores' own when nothing tells where it is. Undefined for what names
 * neither a house nor a state.
 */
export function typedAddress(text: string, areas: readonly Address[]): Address | undefined {
  const line = text
    .replace(/\s+/g, ' ')
    .replace(/[ ,]*(?:USA|United States)?[ ,]*$/i, '')
    .trimStart();
  const zipcode = ZIPCODE.exec(line)?.[1];
  const apt = APARTMENT.exec(line)?.[1];
  const place = line
    .replace(ZIPCODE, ',')
    .replace(APARTMENT, ',')
    .replace(/[ ,]+$/, '');
  const [, beforeState = place, named] = STATE_AT_END.exec(place) ?? [];
  const parts = beforeState.split(/[ ,]*,[ ,]*/).filter(Boolean);
  const [first = '', town] = parts.length > 1 ? [parts[0], parts.at(-1)] : beforeState.replace(WHOLE_STREET, '$1,').split(',');
  const [, number, street] = HOUSE.exec(first.replace(NUMBER_BEHIND, '$2 $1')) ?? [];
  const state = named ? stateNamed(named) : zipcode ? stateOfZipcode(zipcode) : undefined;
  if (!number && !state) return undefined;

  const city = town || (number ? undefined : first);
  const area = areas.find(
    known =>
      (!state || known.state === state.code) &&
      (zipcode ? known.zipcode === zipcode : city ? known.city.toLowerCase() === city.toLowerCase() : !state && known.zipcode === STORES_ZIPCODE),
  );
  return {
    ...(number && { number, street: capitalized(street!), apt }),
    // Whose zip code is known lives in its town.
    city: city && !(zipcode && area) ? capitalized(city) : (area?.city ?? ''),
    state: state?.code ?? area?.state ?? 'NY',
    zipcode: zipcode ?? area?.zipcode,
    location: area?.location ?? state?.location ?? stateNamed('NY')!.location,
  };
}

/** Whoever types in a hurry leaves it to the maps. */
function capitalized(name: string): string {
  return name === name.toLowerCase() ? name.replace(/(?<![\p{L}\d'])\p{L}/gu, letter => letter.toUpperCase()) : name;
}
