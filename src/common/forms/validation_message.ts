import { type ValidationErrors } from '@angular/forms';
import { format, isValid, parseISO } from 'date-fns';

type Message = string | ((field: HTMLInputElement) => string | undefined);

const boundMessage = (bound: 'min' | 'max', texts: Record<string, string>) => (field: HTMLInputElement) => {
  const text = texts[field.type];
  return text && `${text} ${boundText(field.type, field.getAttribute(bound) ?? '')}`;
};

/** The messages by failed check. The first check that a field fails is the one that is told. */
const MESSAGES: Record<string, Message> = {
  required: 'This field is required',
  expression: 'Not valid condition',
  password: 'Please enter a valid password',
  email: 'Please enter a valid e-mail',
  pattern: ({ title }) => title || 'Invalid input format',
  date: 'Please enter a valid date',
  time: 'Please enter a valid time',
  datetime: 'Please enter a valid date and time',
  'datetime-local': 'Please enter a valid date and time',
  number: 'This field must be numeric',
  color: 'Please enter a valid color',
  range: 'Please enter a valid range',
  month: 'Please enter a valid month',
  url: 'Please enter a valid URL',
  file: 'Invalid file',
  minlength: field => `Please use at least ${field.getAttribute('minlength')} characters`,
  maxlength: field => `Please do not exceed ${field.getAttribute('maxlength')} characters`,
  match: ({ type }) => (type === 'password' ? 'The passwords should match' : 'The values should match'),
  min: boundMessage('min', {
    time: 'The time provided should after',
    date: 'The date provided should be after',
    number: 'The number provided should be at least',
  }),
  max: boundMessage('max', {
    time: 'The time provided should be before',
    date: 'The date provided should be before',
    number: 'The number provided should be at max',
  }),
};

export function validationMessage(errors: ValidationErrors | null | undefined, field: HTMLInputElement): string | undefined {
  const check = Object.keys(MESSAGES).find(name => errors && Object.hasOwn(errors, name));
  const message = check && MESSAGES[check];
  return typeof message === 'function' ? message(field) : message;
}

/** `2024-01-31` -> `31.01.24`. A plain time or number stays. */
function boundText(type: string, bound: string): string {
  const date = type === 'number' ? new Date(NaN) : parseISO(bound);
  return isValid(date) ? format(date, type === 'time' ? 'HH:mm' : 'dd.MM.yy') : bound;
}
