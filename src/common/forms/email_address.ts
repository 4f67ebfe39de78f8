/**
 * What a field for an e-mail address takes, wherever one is typed. Browsers also take an address without a country, and none that
 * people type with a comma is one.
 */
export const EMAIL_PATTERN = String.raw`\s*[^\s@,;]+@[^\s@,;]+\.[^\s@,;]+\s*`;
export const EMAIL_HINT = 'An address like name@example.com';

const EMAIL_ADDRESS = new RegExp(`^${EMAIL_PATTERN}$`);

export function isEmailAddress(text: string): boolean {
  return EMAIL_ADDRESS.test(text);
}
