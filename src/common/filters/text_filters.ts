import { isBlank } from '../language_extensions';
import { NORTH_AMERICAN_NUMBER } from '../texts/phone_text';
import { escapeMarkup } from './escape_markup';
import { capitalizeWord, titleCaseFilter } from './title_case';

export { titleCaseFilter };

/** `wine LIST` -> `Wine list`; with `camelcase` each word counts: `red_wine list` -> `Red Wine List`. */
export function capitalize(input: unknown, camelcase?: boolean): string | undefined {
  if (typeof input !== 'string') return undefined;
  return camelcase ? input.split(/[\s_]/).map(capitalizeWord).join(' ') : capitalizeWord(input);
}

/** `212.555.0100` -> `(212) 555-0100`. A number of another country stays as it is. */
export function phoneFormat(phone: string | null | undefined, numbersOnly?: boolean): string {
  if (isBlank(phone)) return 'missing';
  return NORTH_AMERICAN_NUMBER.test(phone!) ? phone!.replace(NORTH_AMERICAN_NUMBER, numbersOnly ? '$1$2$3$4' : '$1 ($2) $3-$4').trim() : phone!;
}

/** `2125550100` -> `XXX-XXX-0100`. */
export function censoredPhone(phone: unknown): string {
  return typeof phone === 'string' && phone ? `XXX-XXX-${phone.slice(-4)}` : 'your phone';
}

/** `pick_up` -> `pickup`. */
export function offerType(type: unknown): string | undefined {
  const text = type ?? '';
  return typeof text === 'string' ? text.replaceAll('_', '').toLowerCase() : undefined;
}

export function shortId(id: string | number | null | undefined): string | undefined {
  return id == null ? undefined : String(id).slice(0, 8);
}

/** The first items, and how many more there are: `['Red', 'White', '(3)']`. */
export function limitWithNumber<Input extends readonly unknown[] | string | null | undefined>(list: Input, count: number): Input | unknown[] {
  if (!Array.isArray(list) || list.length <= count) return list;
  return [...(list as unknown[]).slice(0, count), `(${list.length - count})`];
}

/** Marks the words that the shopper searched for. The text is plain; what comes out is markup. */
export function highlight(text: string | null | undefined, phrase: string | null | undefined): string {
  const words = (phrase ?? '').split(' ').filter(Boolean);
  if (!text || !words.length) return escapeMarkup(text ?? '');
  const anyWord = new RegExp(`(${words.map(word => word.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')).join('|')})`, 'gi');
  // Every second piece is what the group has matched.
  return text
    .split(anyWord)
    .map((piece, index) => (index % 2 ? `<span class="highlighted">${escapeMarkup(piece)}</span>` : escapeMarkup(piece)))
    .join('');
}
