import { Component } from '@angular/core';
import { FieldName, FormField } from './form_field';

@Component({
  selector: 'ov-upload-input',
  imports: [FieldName],
  template: `
    @let record = field();
    @if (record.id) {
      <div class="ov-field">
        @if (label()) {
          <label class="ov-field-label" for="fileUpload" [ovFieldName]="box" [isRequired]="isRequired()">{{ record.label }}</label>
        }
        <input
          #box
          class="ov-field-box ov-field-file"
          type="file"
          id="fileUpload"
          [attr.aria-label]="record.label"
          [required]="isRequired()"
          (change)="answer = box.files?.[0] ?? null"
        />
      </div>
    }
  `,
})
export class UploadInputComponent extends FormField {}
