import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { FormField, NamedControl } from './form_field';

@Component({
  selector: 'ov-text-area-input',
  imports: [NamedControl, ReactiveFormsModule],
  template: `
    <ov-named-control [of]="this">
      <textarea
        class="ov-control ov-field-box"
        rows="4"
        [attr.aria-label]="accessibleName()"
        [placeholder]="field().placeholder ?? ''"
        [formControl]="control()"
        [required]="isRequired()"
      ></textarea>
    </ov-named-control>
  `,
})
export class TextAreaInputComponent extends FormField {}
