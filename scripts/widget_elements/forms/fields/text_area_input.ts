import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { FieldName, FormField } from './form_field';

@Component({
  selector: 'ov-text-area-input',
  imports: [FieldName, ReactiveFormsModule],
  template: `
    @let record = field();
    @if (record.id) {
      <div class="ov-field" [formGroup]="formSubmission()">
        @if (label()) {
          <!-- eslint-disable-next-line @angular-eslint/template/label-has-associated-control -- by the directive -->
          <label class="ov-field-label" [ovFieldName]="box" [isRequired]="isRequired()">{{ record.label }}</label>
        }
        <textarea
          #box
          class="ov-field-box"
          rows="4"
          [attr.aria-label]="record.label || record.placeholder"
          [placeholder]="record.placeholder ?? ''"
          [formControlName]="record.id"
          [required]="isRequired()"
        ></textarea>
      </div>
    }
  `,
})
export class TextAreaInputComponent extends FormField {}
