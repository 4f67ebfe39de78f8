import valid from 'card-validator';
import { type FieldKind } from './field_contract.ts';

/** The outcomes by the last four digits of a card or bank account. */
const OUTCOMES: Record<string, string> = { '0002': 'declined', '0341': 'unpayable', '3220': 'hanging' };

/**
 * "fake-valid-visa-1111-0730": what the stand-in API may know of a card. Its own reading stands in
 * dev/api/shop/payment_methods.ts.
 */
export function tokenOf(read: (kind: FieldKind) => string): string {
  const number = (read('number') || read('accountNumber')).replace(/\D/g, '');
  const type = read('accountNumber') ? 'ach' : (valid.number(number).card?.type.replaceAll('-', '_') ?? 'card');
  const { month, year } = valid.expirationDate(read('expirationDate'));
  const expiry = month && year ? `-${month.padStart(2, '0')}${year.slice(-2)}` : '';
  return `fake-${OUTCOMES[number.slice(-4)] ?? 'valid'}-${type}-${number.slice(-4)}${expiry}`;
}
