import { Component, input } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { set } from 'date-fns';
import { Themed } from '../theme/themed';
import { FutureDays } from '../../ordering/choose/future_days';
import { FutureDay } from './future_day';

/** Lets the shopper choose a day and time some weeks ahead. */
@Component({
  selector: 'ov-time-scheduler',
  imports: [FutureDay, MatButton, MatFormFieldModule, MatInput, ReactiveFormsModule],
  templateUrl: './time_scheduler.html',
  styleUrl: './time_scheduler.css',
  hostDirectives: [Themed],
})
export class TimeSchedulerComponent {
  /** A function, so a property; an attribute's text does nothing. */
  readonly onTimeSelected = input<((time: Date) => void) | string | null>();

  protected readonly days = new FutureDays();
  protected readonly form = new FormGroup({
    date: new FormControl<Date | null>(this.days.earliest, Validators.required),
    time: new FormControl('10:00', Validators.required),
  });

  protected confirm(): void {
    const { date, time } = this.form.value;
    if (this.form.invalid || !date || !time) return this.form.markAllAsTouched();
    const [hours, minutes] = time.split(':').map(Number);
    const callback = this.onTimeSelected();
    if (typeof callback === 'function') callback(set(date, { hours, minutes, seconds: 0, milliseconds: 0 }));
  }
}
