/** What can be changed in the profile, field by field: the heading, and what is wrong with a new value. */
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
    mistake: value => (PHONE_NUMBER.test(value) ? undefined : 'Please Enter Valid Phone Number'),
    toSend: value => value.replace(PHONE_NUMBER, '$1$2$3'),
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

/** Ten digits with or without the country's, and a sign between the groups. */
const PHONE_NUMBER = /^1?[-. ]?\(?(\d{3})\)?[-. ]?(\d{3})[-. ]?(\d{4})$/;
