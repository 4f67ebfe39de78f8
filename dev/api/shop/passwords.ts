import { randomBytes } from 'node:crypto';
import { Refusal, type Call } from '../call.ts';
import { type Customer } from '../data/customers.ts';
import { text } from '../fields.ts';

/** Mails a link to the page of the shopper's site where a new password is chosen. */
export function sendPasswordLink({ fields, shop }: Call, account: Customer | undefined, userType?: string): string {
  if (!account) throw new Refusal('mongoDocumentNotFoundError', 'We have no account with this email address.');
  const token = randomBytes(12).toString('hex');
  shop.resetTokens.set(token, account);
  const origin = text(fields['client_origin']);
  const link = new URL('/reset-password', siteOf(origin));
  link.searchParams.set('token', token);
  if (userType) link.searchParams.set('user_type', userType);
  shop.send(account.email, `Choose a new password at ${link.href}`);
  return 'We sent you an email with a link to a new password.';
}

/** Panels name themselves and whose site it is: "app://customerProfileIcon.ninth-and-fern". */
function siteOf(origin: string): string {
  if (origin.startsWith('http')) return origin;
  const isCornerShop = origin.endsWith('.ninth-and-fern');
  return (isCornerShop ? process.env['DEMO_CORNER_SHOP'] : process.env['DEMO_SITE']) || 'http://localhost:8080';
}

/** A link counts once. */
export function setNewPassword({ shop }: Call, token: unknown, password: unknown, confirmation: unknown): true {
  const account = shop.resetTokens.get(text(token));
  if (!account) throw new Refusal('authenticationError', 'This link has expired. Please ask for a new one.');
  if (text(password).length < 6) throw new Refusal('invalidParameter', 'The password needs at least 6 characters.');
  if (text(password) !== text(confirmation)) throw new Refusal('invalidParameter', 'The passwords do not match.');
  account.password = text(password);
  shop.resetTokens.delete(text(token));
  return true;
}
