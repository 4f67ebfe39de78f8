import { Component, type OnInit } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { FormField, NamedControl } from './form_field';

@Component({
  selector: 'ov-number-input',
  imports: [NamedControl, ReactiveFormsModule],
  template: `
    <ov-named-control [of]="this" [controlId]="field().label">
      <input
        class="ov-control ov-field-box"
        type="number"
        [attr.id]="field().label || null"
        [attr.aria-label]="accessibleName()"
        [formControl]="control()"
        [required]="isRequired()"
      />
    </ov-named-control>
  `,
})
export class NumberInputComponent extends FormField implements OnInit {
  ngOnInit(): void {
    this.control().setValue(this.field().default_value ?? null);
  }
}
