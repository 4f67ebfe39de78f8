import { AsYouType, type PhoneNumber } from 'libphonenumber-js/min';

/** A phone number as far as it is typed; without a country code it is one of the United States. */
export interface TypedPhone {
  /** Written as its country writes it. */
  readonly text: string;
  readonly number: PhoneNumber | undefined;
  readonly isValid: boolean;
}

export function typedPhone(text: string): TypedPhone {
  const typing = new AsYouType('US');
  const formatted = typing.input(text);
  const number = typing.getNumber();
  return { text: formatted, number, isValid: number?.isValid() ?? false };
}

/** For the text of a title. */
export function phoneText({ number }: TypedPhone): string {
  if (!number) return '';
  return number.country === 'US' ? number.formatNational() : number.formatInternational();
}

/** The two letters of a country as its flag. */
export function flagOf(country: string | undefined): string {
  return String.fromCodePoint(...[...(country ?? '')].map(letter => 0x1f1e6 + letter.charCodeAt(0) - 65));
}
