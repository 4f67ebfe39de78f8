export interface WrittenAddress {
  street_address?: string | null;
  city?: string | null;
  state?: string | null;
  zipcode?: string | number | null;
  country_code?: string | null;
  full_address?: string | null;
  apt?: string | number | null;
}

const BARS = ['drinking places (alcoholic beverages)', 'restaurants and other eating places'];

/** `Springfield, IL 62701, US`; on one line with the street in front. */
export function address2ndLine(address: WrittenAddress | null | undefined, oneLineAddress?: boolean): string {
  if (!address) return '';
  const { street_address, city, state, zipcode, country_code } = address;
  return [oneLineAddress && street_address, city, [state, zipcode].filter(Boolean).join(' '), country_code].filter(Boolean).join(', ');
}

/** `Apt: #4B` where the address as the server writes it lacks that: two apartments in one house are two addresses. */
export function missingApartment({ full_address, apt }: WrittenAddress): string | undefined {
  return apt && !full_address?.split(', ').includes(String(apt)) ? `Apt: #${apt}` : undefined;
}

export function fullAddress(address: WrittenAddress): string {
  return [address.full_address, missingApartment(address)].filter(Boolean).join(', ');
}

/** The icon of a bar or a shop. */
export function merchantTypeIcon(merchant: { merchant_type?: string | null } | null | undefined): string {
  return BARS.includes(merchant?.merchant_type?.toLowerCase() ?? '') ? 'fa-glass' : 'fa-home';
}
