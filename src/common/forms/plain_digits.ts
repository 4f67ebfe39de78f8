import { bareNumber } from '../texts/phone_text';
import { isOurs } from './forget_secrets';

/** What the servers take digits only of, by the field's `autocomplete`. */
const READERS: Readonly<Record<string, (typed: string) => string>> = {
  // Whoever copies a code from a message takes a blank along, and some keyboards add one.
  'one-time-code': typed => typed.replaceAll(/\s/g, ''),
  'tel-national': bareNumber,
};

/** People and browsers write codes and phone numbers with more than digits. No form of ours gets that. */
export function readPlainDigits(): void {
  const clean = ({ target }: Event) => {
    if (!(target instanceof HTMLInputElement) || !isOurs(target)) return;
    const text = READERS[target.autocomplete]?.(target.value) ?? target.value;
    // Writing the same would move the caret.
    if (text !== target.value) target.value = text;
  };
  // Before the form reads the field.
  window.addEventListener('input', clean, { capture: true });
}
