import { Component, computed, Directive, input } from '@angular/core';
import { type FormControl } from '@angular/forms';
import { type FormFieldRecord } from '../form_record';
import { type SubmissionModel } from '../submission_model';

/** What all kinds of fields have in common. Each draws its label and its control, and keeps the answer in the model. */
@Directive({ host: { class: 'mobile-full-width', '[style.width]': 'width()', '(click)': 'reachControl($event)' } })
export abstract class FormField {
  readonly field = input.required<FormFieldRecord>();
  readonly formSubmission = input.required<SubmissionModel>();
  readonly showFieldName = input(true);

  protected readonly width = computed(() => `calc(${this.field().style?.width || '100%'} - 10px)`);
  protected readonly control = computed(() => this.formSubmission().get([this.field().id!]) as FormControl<unknown>);
  /** The field's name for screen readers, also where its label is hidden. */
  protected readonly accessibleName = computed(() => this.field().label || this.field().placeholder);

  readonly label = computed(() => (this.showFieldName() ? this.field().label : undefined));
  readonly isRequired = computed(() => !!this.field().required);

  /** Ids are made of texts, so that of another question's "Yes" may come first in the page. */
  protected reachControl(click: Event): void {
    const control = (click.target as Element).closest('label')?.parentElement?.querySelector<HTMLElement>('input, select, textarea');
    if (!control) return;
    click.preventDefault();
    control.focus();
    control.click();
  }
}

/** What the merchant calls a field. */
@Component({
  selector: 'ov-field-name',
  template: `<span>{{ of().label() }}</span>
    @if (of().isRequired()) {
      <span class="ov-field-mark" aria-hidden="true">*</span>
    }`,
})
export class FieldName {
  readonly of = input.required<FormField>();
}

/** Puts a field's name above its control: `<ov-named-control [of]="this" controlId="…"><input … /></ov-named-control>`. */
@Component({
  selector: 'ov-named-control',
  imports: [FieldName],
  template: `
    @if (of().label()) {
      <label class="ov-field-label" [attr.for]="controlId()"><ov-field-name [of]="of()" /></label>
    }
    <ng-content />
  `,
  host: { class: 'ov-field' },
})
export class NamedControl {
  readonly of = input.required<FormField>();
  readonly controlId = input<string>();
}
