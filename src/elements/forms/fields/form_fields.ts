import { Component, Directive, effect, inject, input, type Type, untracked, viewChild, ViewContainerRef, ViewEncapsulation } from '@angular/core';
import { type FormFieldRecord } from '../form_record';
import { type SubmissionModel } from '../submission_model';
import { AcceptanceInputComponent, CheckboxInputComponent, RadioInputComponent, SelectInputComponent } from './choice_inputs';
import { type FormField } from './form_field';
import { DateInputComponent, EmailInputComponent, PhoneInputComponent, TextInputComponent, TimeInputComponent, UrlInputComponent } from './line_inputs';
import { NumberInputComponent } from './number_input';
import { TextAreaInputComponent } from './text_area_input';
import { TextBlockComponent } from './text_block';
import { UploadInputComponent } from './upload_input';

const FIELD_COMPONENTS = new Map<string | undefined, Type<FormField>>([
  ['text', TextInputComponent],
  ['email', EmailInputComponent],
  ['tel', PhoneInputComponent],
  ['text area', TextAreaInputComponent],
  ['checkbox', CheckboxInputComponent],
  ['radio', RadioInputComponent],
  ['select', SelectInputComponent],
  ['number', NumberInputComponent],
  ['acceptance', AcceptanceInputComponent],
  ['text block', TextBlockComponent],
  ['url', UrlInputComponent],
  ['date', DateInputComponent],
  ['time', TimeInputComponent],
  ['upload file', UploadInputComponent],
]);

/** Marks where the fields are put. */
@Directive({ selector: '[ovFormFields]' })
export class FormFieldsDirective {
  readonly viewContainer = inject(ViewContainerRef);
}

/** The fields of a form, each drawn by the component of its type. */
@Component({
  selector: 'ov-form-fields',
  imports: [FormFieldsDirective],
  template: '<ng-template ovFormFields />',
  styleUrl: './form_fields.css',
  // One sheet for all kinds of fields.
  encapsulation: ViewEncapsulation.None,
})
export class FormFieldsComponent {
  readonly fields = input.required<readonly FormFieldRecord[]>();
  readonly formSubmission = input.required<SubmissionModel>();
  readonly showFieldNames = input(true);
  private readonly anchor = viewChild.required(FormFieldsDirective);

  constructor() {
    // Another model means a form that is filled in anew: what the browser keeps of ticks and files goes, too.
    effect(() => {
      const inputs = { formSubmission: this.formSubmission(), showFieldName: this.showFieldNames() };
      const fields = this.fields();
      const { viewContainer } = this.anchor();
      untracked(() => {
        viewContainer.clear();
        for (const field of fields.filter(({ id }) => id)) {
          const component = viewContainer.createComponent(FIELD_COMPONENTS.get(field.type) ?? TextInputComponent);
          for (const [name, value] of Object.entries({ field, ...inputs })) component.setInput(name, value);
        }
      });
    });
  }
}
