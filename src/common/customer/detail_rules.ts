import { format, isValid, parseISO } from 'date-fns';
import { callableNumber } from '../texts/phone_text';

/** What customers can change about themselves, field by field: the heading, and what is wrong with a new value. */
export const DETAIL_RULES = {
  name: {
    title: 'Edit Name',
    label: 'First and last name',
    kind: 'text',
    autocomplete: 'name',
    mistake: value => (/^\S+(\s+\S+)+$/.test(value) ? undefined : 'Please Enter First and Last Name'),
  },
  email: {
    title: 'Edit Email',
    label: 'Email',
    kind: 'email',
    autocomplete: 'email',
    mistake: (value, saved) => (value && value !== saved ? undefined : 'You cannot use the same e-mail address. Please choose another one'),
  },
  phone_number: {
    title: 'Edit Phone Number',
    label: 'Phone number',
    kind: 'tel',
    autocomplete: 'tel',
    mistake: value => (callableNumber(value) ? undefined : 'Please Enter Valid Phone Number'),
    toSend: value => callableNumber(value) ?? value,
  },
} satisfies Record<string, DetailRule>;

export type DetailName = keyof typeof DETAIL_RULES;

export interface DetailRule {
  title: string;
  label: string;
  kind: 'text' | 'email' | 'tel';
  autocomplete: string;
  mistake(value: string, saved?: string): string | undefined;
  toSend?(value: string): string;
}

/** What is wrong with a day, given as `1986-04-30`. A list that nobody has touched stands at today. */
export function mistakeInBirthday(day: string | undefined): string | undefined {
  const isPast = isValid(parseISO(day ?? '')) && day! > EARLIEST && day! < format(new Date(), 'yyyy-MM-dd');
  return isPast ? undefined : 'Please Enter Valid Birthday';
}

/** Whoever leaves out the century means another year. */
const EARLIEST = '1900';
