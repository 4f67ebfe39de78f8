import { Component, input, output } from '@angular/core';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { MatDatepickerModule } from '@angular/material/datepicker';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { provideTypedDays } from '../../forms/typed_days';
import { type FutureDays } from '../../ordering/choose/future_days';

/** Asks for one of these days, typed or picked in the calendar. The control is invalid while something else stands there. */
@Component({
  selector: 'ov-future-day',
  imports: [MatDatepickerModule, MatFormFieldModule, MatInput, ReactiveFormsModule],
  // Of the coming weeks, no year needs its century.
  providers: [provideTypedDays('M/d/yy')],
  template: `
    <mat-form-field class="ov-future-day" appearance="outline" subscriptSizing="dynamic">
      <mat-label>Date</mat-label>
      <input
        matInput
        autocomplete="off"
        [formControl]="control()"
        [matDatepicker]="calendar"
        [min]="days().earliest"
        [max]="days().latest"
        (dateChange)="entered.emit()"
      />
      <mat-datepicker-toggle matSuffix [for]="calendar" />
      <mat-datepicker #calendar [startAt]="control().value ?? days().earliest" />
      <mat-error>{{ days().rule }}.</mat-error>
    </mat-form-field>
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
    }
    .ov-future-day {
      width: 100%;
    }
  `,
})
export class FutureDay {
  readonly days = input.required<FutureDays>();
  readonly control = input.required<FormControl<Date | null>>();
  /** The shopper is done with the field for now. */
  readonly entered = output();
}
