import { Component, computed, Directive, input } from '@angular/core';
import { type FormFieldRecord } from '../form_record';
import { type SubmissionModel } from '../submission_model';

/** What all kinds of fields have in common. Each draws its label and its control, and keeps the answer in the model. */
@Directive({ host: { class: 'mobile-full-width', '[style.width]': 'width()' } })
export abstract class FormField {
  readonly field = input.required<FormFieldRecord>();
  readonly formSubmission = input.required<SubmissionModel>();
  readonly showFieldName = input(true);

  protected readonly width = computed(() => `calc(${this.field().style?.width || '100%'} - 10px)`);
  protected readonly label = computed(() => (this.showFieldName() ? this.field().label : undefined));

  protected readonly isRequired = computed(() => !!this.field().required);

  protected get answer(): unknown {
    return this.formSubmission().get([this.field().id!])?.value;
  }

  protected set answer(value: unknown) {
    this.formSubmission().get([this.field().id!])?.setValue(value);
  }
}

/** What the merchant calls a field, or one of its options: `<label [ovFieldName]="box" [for]="…" [isRequired]="…">Your name</label>`. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector -- a label as browsers know it
  selector: '[ovFieldName]',
  template: `<ng-content />
    @if (isRequired()) {
      <span class="ov-field-mark" aria-hidden="true">*</span>
    }`,
  host: { '(click)': 'reachControl($event)' },
})
export class FieldName {
  /** The control; a group has none. */
  readonly ovFieldName = input<HTMLElement | ''>('');
  readonly isRequired = input(false);

  /** Ids are made of texts, so that of another question's "Yes" may come first in the page. */
  protected reachControl(click: Event): void {
    const control = this.ovFieldName();
    if (!control) return;
    click.preventDefault();
    control.focus();
    control.click();
  }
}
