export const NORTH_AMERICAN_NUMBER = /^\+?(1)?[.\-\s]*\(?(\d{3})\)?[.\-\s]*(\d{3})[.\-\s)]*(\d{4})$/;

/** `212.555.1234` -> `(212) 555 - 1234`. A number of another country stays as it is. */
export function formatPhone(phone: string | null | undefined, isDigitsOnly = false): string {
  if (!phone) return 'missing';
  return phone.replace(NORTH_AMERICAN_NUMBER, isDigitsOnly ? '$1$2$3$4' : '$1 ($2) $3 - $4').trim();
}
