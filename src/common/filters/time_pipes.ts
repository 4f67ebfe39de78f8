/** These pipes stand apart from the others, because they bring a calendar along. */
import { Pipe, type PipeTransform } from '@angular/core';
import { convertTodayDate } from './time_filters';

@Pipe({ name: 'convertTodayDate' })
export class ConvertTodayDatePipe implements PipeTransform {
  readonly transform = convertTodayDate;
}
