import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { FieldName, FormField } from './form_field';

/** Any number of the merchant's options, in the order in which they were ticked. */
@Component({
  selector: 'ov-checkbox-input',
  imports: [FieldName],
  template: `
    @let record = field();
    @if (record.id) {
      <div class="ov-field" role="group" [attr.aria-label]="record.label">
        @if (label()) {
          <div class="ov-field-label" ovFieldName [isRequired]="isRequired()">{{ record.label }}</div>
        }
        @for (option of record.group_options; track $index) {
          <div class="ov-field-option">
            <input
              #box
              class="ov-field-tick"
              type="checkbox"
              [id]="option"
              [attr.name]="record.id"
              [value]="option"
              [attr.aria-label]="option"
              (change)="toggle(option)"
            />
            <label [ovFieldName]="box" [attr.for]="option">{{ option }}</label>
          </div>
        }
      </div>
    }
  `,
})
export class CheckboxInputComponent extends FormField {
  protected toggle(option: string): void {
    const ticked = this.answer as string[];
    this.answer = ticked.includes(option) ? ticked.filter(other => other !== option) : [...ticked, option];
  }
}

@Component({
  selector: 'ov-radio-input',
  imports: [FieldName, ReactiveFormsModule],
  template: `
    @let record = field();
    @if (record.id) {
      <div class="ov-field" role="radiogroup" [attr.aria-label]="record.label" [formGroup]="formSubmission()">
        @if (label()) {
          <div class="ov-field-label" ovFieldName [isRequired]="isRequired()">{{ record.label }}</div>
        }
        @for (option of record.group_options; track $index) {
          <div class="ov-field-option">
            <input
              #box
              class="ov-field-tick"
              type="radio"
              [id]="option"
              [attr.name]="record.id"
              [value]="option"
              [attr.aria-label]="option"
              [formControlName]="record.id.toString()"
              [required]="isRequired()"
            />
            <label [ovFieldName]="box" [attr.for]="option">{{ option }}</label>
          </div>
        }
      </div>
    }
  `,
})
export class RadioInputComponent extends FormField {}

@Component({
  selector: 'ov-select-input',
  imports: [FieldName, ReactiveFormsModule],
  template: `
    @let record = field();
    @if (record.id) {
      <div class="ov-field" [formGroup]="formSubmission()">
        @if (label()) {
          <label class="ov-field-label" [ovFieldName]="box" [isRequired]="isRequired()" [attr.for]="record.label">{{ record.label }}</label>
        }
        <select
          #box
          class="ov-field-box"
          [attr.id]="record.label || null"
          [attr.aria-label]="record.label || record.placeholder"
          [formControlName]="record.id"
          [required]="isRequired()"
        >
          <option value="" disabled>{{ record.placeholder || 'Please select...' }}</option>
          @for (option of record.group_options; track $index) {
            <option [value]="option">{{ option }}</option>
          }
        </select>
      </div>
    }
  `,
})
export class SelectInputComponent extends FormField {}

/** One box to tick, for terms or an age. */
@Component({
  selector: 'ov-acceptance-input',
  imports: [FieldName, ReactiveFormsModule],
  template: `
    @let record = field();
    @if (record.id) {
      <div class="ov-field ov-field-option" [formGroup]="formSubmission()">
        <input
          #box
          class="ov-field-tick"
          type="checkbox"
          [id]="record.id"
          [attr.aria-label]="record.label"
          [formControlName]="record.id"
          [required]="isRequired()"
        />
        @if (label()) {
          <label [ovFieldName]="box" [isRequired]="isRequired()" [attr.for]="record.id">{{ record.label }}</label>
        }
      </div>
    }
  `,
})
export class AcceptanceInputComponent extends FormField {}
