import { Component, type OnInit } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { FieldName, FormField } from './form_field';

@Component({
  selector: 'ov-number-input',
  imports: [FieldName, ReactiveFormsModule],
  template: `
    @let record = field();
    @if (record.id) {
      <div class="ov-field" [formGroup]="formSubmission()">
        @if (label()) {
          <label class="ov-field-label" [ovFieldName]="box" [isRequired]="isRequired()" [attr.for]="record.label">{{ record.label }}</label>
        }
        <input
          #box
          class="ov-field-box"
          type="number"
          [attr.id]="record.label || null"
          [attr.aria-label]="record.label"
          [formControlName]="record.id"
          [required]="isRequired()"
        />
      </div>
    }
  `,
})
export class NumberInputComponent extends FormField implements OnInit {
  ngOnInit(): void {
    this.answer = this.field().default_value ?? null;
  }
}
