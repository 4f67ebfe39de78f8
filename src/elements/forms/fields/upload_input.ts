import { Component } from '@angular/core';
import { FormField, NamedControl } from './form_field';

@Component({
  selector: 'ov-upload-input',
  imports: [NamedControl],
  template: `
    <ov-named-control controlId="fileUpload" [of]="this">
      <input
        #chooser
        class="ov-control ov-field-box ov-field-file"
        type="file"
        id="fileUpload"
        [attr.aria-label]="accessibleName()"
        [required]="isRequired()"
        (change)="control().setValue(chooser.files?.[0] ?? null)"
      />
    </ov-named-control>
  `,
})
export class UploadInputComponent extends FormField {}
