import { inject, Pipe, type PipeTransform } from '@angular/core';
import { formatDistance, isValid, parseISO } from 'date-fns';
import { Minutes } from '../hours/minutes';

/** `{{ message.start_date | timeAgo }}`: `5 minutes ago`, and later more. */
@Pipe({ name: 'timeAgo', pure: false })
export class TimeAgoPipe implements PipeTransform {
  private readonly minutes = inject(Minutes);

  transform(time: string | null | undefined): string {
    return timeAgo(time, this.minutes.now());
  }
}

/** A clock that is ahead of the shopper's makes nothing happen in the future. */
export function timeAgo(time: string | null | undefined, now: Date): string {
  const date = parseISO(time ?? '');
  if (!isValid(date)) return '';
  return now.getTime() - date.getTime() < 60_000 ? 'just now' : formatDistance(date, now, { addSuffix: true });
}
