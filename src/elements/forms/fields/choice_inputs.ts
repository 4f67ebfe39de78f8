import { Component, computed, Directive } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { FieldName, FormField, NamedControl } from './form_field';

/** The merchant's options, all to be seen. */
@Directive()
abstract class GroupInput extends FormField {
  protected abstract readonly kind: 'checkbox' | 'radio';
  /** A group of boxes can't be required: the browser would want every single one to be ticked. */
  protected readonly isChoiceRequired = computed(() => this.kind === 'radio' && this.isRequired());
  protected abstract choose(option: string): void;
}

/** Any number of the options, in the order in which they were ticked. */
@Component({ selector: 'ov-checkbox-input', imports: [FieldName], templateUrl: './group_input.html' })
export class CheckboxInputComponent extends GroupInput {
  protected readonly kind = 'checkbox';

  protected choose(option: string): void {
    const ticked = this.control().value as string[];
    this.control().setValue(ticked.includes(option) ? ticked.filter(other => other !== option) : [...ticked, option]);
  }
}

@Component({ selector: 'ov-radio-input', imports: [FieldName], templateUrl: './group_input.html' })
export class RadioInputComponent extends GroupInput {
  protected readonly kind = 'radio';

  protected choose(option: string): void {
    this.control().setValue(option);
  }
}

@Component({
  selector: 'ov-select-input',
  imports: [NamedControl, ReactiveFormsModule],
  template: `
    <ov-named-control [of]="this" [controlId]="field().label">
      <select
        class="ov-control ov-field-box"
        [attr.id]="field().label || null"
        [attr.aria-label]="accessibleName()"
        [formControl]="control()"
        [required]="isRequired()"
      >
        <option value="" disabled>{{ field().placeholder || 'Please select...' }}</option>
        @for (option of field().group_options; track $index) {
          <option [value]="option">{{ option }}</option>
        }
      </select>
    </ov-named-control>
  `,
})
export class SelectInputComponent extends FormField {}

/** One box to tick, for terms or an age. */
@Component({
  selector: 'ov-acceptance-input',
  imports: [FieldName, ReactiveFormsModule],
  template: `
    <div class="ov-field ov-field-option">
      <input
        class="ov-field-tick"
        type="checkbox"
        [attr.id]="field().id"
        [attr.aria-label]="field().label"
        [formControl]="control()"
        [required]="isRequired()"
      />
      @if (label()) {
        <label [attr.for]="field().id"><ov-field-name [of]="this" /></label>
      }
    </div>
  `,
})
export class AcceptanceInputComponent extends FormField {}
