import { Component, computed, Directive } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { EMAIL_HINT, EMAIL_PATTERN } from '../../../common/forms/email_address';
import { FormField, NamedControl } from './form_field';

/** A field of one line. What may stand in it, the browser checks before the form is sent. */
@Directive()
abstract class LineInput extends FormField {
  protected abstract readonly kind: string;
  protected readonly placeholder = computed(() => this.field().placeholder ?? '');
  protected readonly isAlwaysRequired: boolean = false;
  protected readonly pattern: string | null = null;
  /** Browsers add it to their complaint about the pattern. */
  protected readonly hint: string | null = null;
  protected readonly autocomplete: string | null = null;
}

@Component({ selector: 'ov-text-input', imports: [NamedControl, ReactiveFormsModule], templateUrl: './line_input.html' })
export class TextInputComponent extends LineInput {
  protected readonly kind = 'text';
}

@Component({ selector: 'ov-email-input', imports: [NamedControl, ReactiveFormsModule], templateUrl: './line_input.html' })
export class EmailInputComponent extends LineInput {
  protected readonly kind = 'email';
  protected override readonly isAlwaysRequired = true;
  protected override readonly pattern = EMAIL_PATTERN;
  protected override readonly hint = EMAIL_HINT;
  protected override readonly autocomplete = 'email';
}

@Component({ selector: 'ov-phone-input', imports: [NamedControl, ReactiveFormsModule], templateUrl: './line_input.html' })
export class PhoneInputComponent extends LineInput {
  protected readonly kind = 'tel';
  protected override readonly pattern = '[0-9]{10}';
  protected override readonly hint = '10-digit US phone number without country code, spaces, or special characters.';
  protected override readonly autocomplete = 'tel-national';
}

@Component({ selector: 'ov-url-input', imports: [NamedControl, ReactiveFormsModule], templateUrl: './line_input.html' })
export class UrlInputComponent extends LineInput {
  protected readonly kind = 'url';
  protected override readonly placeholder = computed(() => `${this.field().placeholder ?? ''} e.g. https://www.example.com`);
  protected override readonly pattern = 'https?://.+';
  protected override readonly hint = 'Include https://';
}

@Component({ selector: 'ov-date-input', imports: [NamedControl, ReactiveFormsModule], templateUrl: './line_input.html' })
export class DateInputComponent extends LineInput {
  protected readonly kind = 'date';
  protected override readonly placeholder = computed(() => '');
}

@Component({ selector: 'ov-time-input', imports: [NamedControl, ReactiveFormsModule], templateUrl: './line_input.html' })
export class TimeInputComponent extends LineInput {
  protected readonly kind = 'time';
  protected override readonly placeholder = computed(() => '');
}
