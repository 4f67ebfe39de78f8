/** One field of a provider, in a frame of its own. The frames of one form read each other, which the page around them can't. */
import valid from 'card-validator';
import { type FieldKind, type FieldReport, type FieldRequest } from './field_contract.ts';
import { tokenOf } from './token.ts';

interface Rule {
  label: string;
  autocomplete: string;
  inputMode: string;
  check(value: string): { isValid: boolean; isPotentiallyValid: boolean };
  format?(value: string): string;
}

const digits = (value: string) => value.replace(/\D/g, '');
const digitsOf = (least: number, most: number) => (value: string) => ({
  isValid: digits(value).length >= least && digits(value).length <= most,
  isPotentiallyValid: /^[\d ]*$/.test(value) && digits(value).length <= most,
});

const RULES: Record<FieldKind, Rule> = {
  number: {
    label: 'Card number',
    autocomplete: 'cc-number',
    inputMode: 'numeric',
    check: value => valid.number(value),
    format: value => digits(value).replace(/(\d{4})(?=\d)/g, '$1 '),
  },
  expirationDate: {
    label: 'Expiration date',
    autocomplete: 'cc-exp',
    inputMode: 'numeric',
    check: value => valid.expirationDate(value),
    format: value =>
      digits(value)
        .replace(/^(\d\d)\d{0,2}(\d\d)$/, '$1$2')
        .replace(/^(\d\d)(?=\d)/, '$1 / '),
  },
  cvv: { label: 'Security code', autocomplete: 'cc-csc', inputMode: 'numeric', check: value => valid.cvv(value, [3, 4]) },
  ownerName: { label: 'Account holder', autocomplete: 'name', inputMode: 'text', check: value => ({ isValid: value.trim() !== '', isPotentiallyValid: true }) },
  accountNumber: { label: 'Account number', autocomplete: 'off', inputMode: 'numeric', check: digitsOf(4, 17) },
  routingNumber: { label: 'ABA routing number', autocomplete: 'off', inputMode: 'numeric', check: digitsOf(9, 9) },
};

const options = new URLSearchParams(location.search);
const rule = RULES[options.get('kind') as FieldKind];
const field = document.createElement('input');

field.autocomplete = rule.autocomplete as AutoFill;
field.inputMode = rule.inputMode;
field.placeholder = options.get('placeholder') ?? '';
field.setAttribute('aria-label', rule.label);
document.body.style.cssText = 'margin: 0';
field.style.cssText = `box-sizing: border-box; width: 100%; height: 100vh; padding: 0; border: 0; outline: 0; background: none; color: ${options.get('color') || 'inherit'}; font: 16px/1.25 system-ui, sans-serif`;
document.body.append(field);

function report(event: FieldReport['event']): void {
  const { isValid, isPotentiallyValid } = rule.check(field.value);
  const report: FieldReport = { event, isEmpty: field.value === '', isValid, isPotentiallyValid };
  parent.postMessage(report, '*');
}

field.addEventListener('input', () => {
  const isAtEnd = field.selectionStart === field.value.length;
  if (rule.format && isAtEnd) field.value = rule.format(field.value);
  report('change');
});
field.addEventListener('focus', () => report('focus'));
field.addEventListener('blur', () => report('blur'));

window.addEventListener('message', ({ data, source, ports }: MessageEvent<FieldRequest>) => {
  if (source !== parent) return;
  if (data.ask === 'focus') return field.focus();
  const read = (kind: FieldKind) => {
    const name = data.group[kind];
    return name ? ((parent.frames as unknown as Record<string, Window>)[name]?.document.querySelector('input')?.value ?? '') : '';
  };
  ports[0]?.postMessage(tokenOf(read));
});

report('ready');
