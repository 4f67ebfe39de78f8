/** These pipes stand apart from the others, because they bring a calendar along. */
import { Pipe, type PipeTransform } from '@angular/core';
import { scheduleDay, scheduleTime } from './schedule_texts';

/** `{{ window | scheduleDay }}`: `Tomorrow, March 4th`. */
@Pipe({ name: 'scheduleDay', pure: false })
export class ScheduleDayPipe implements PipeTransform {
  readonly transform = scheduleDay;
}

/** `{{ window | scheduleTime }}`: `09:00 am - 05:30 pm`. */
@Pipe({ name: 'scheduleTime' })
export class ScheduleTimePipe implements PipeTransform {
  readonly transform = scheduleTime;
}
