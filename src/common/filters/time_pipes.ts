/** Apart from the other pipes, because they bring a calendar along. */
import { Pipe, type PipeTransform } from '@angular/core';
import { convertDate, convertTodayDate, eventTime, scheduleTimeFilter } from './time_filters';

@Pipe({ name: 'convertDate' })
export class ConvertDatePipe implements PipeTransform {
  readonly transform = convertDate;
}

@Pipe({ name: 'convertTodayDate' })
export class ConvertTodayDatePipe implements PipeTransform {
  readonly transform = convertTodayDate;
}

@Pipe({ name: 'eventTime' })
export class EventTimePipe implements PipeTransform {
  readonly transform = eventTime;
}

@Pipe({ name: 'scheduleTime' })
export class ScheduleTimeFilterPipe implements PipeTransform {
  readonly transform = scheduleTimeFilter;
}
