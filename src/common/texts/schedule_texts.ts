import { format, isToday, isTomorrow, isValid } from 'date-fns';
import { today } from './today';

/** A delivery or pickup window. */
export type ScheduleWindow = 'Now' | 'Closed' | { start?: string | Date; end?: string | Date };

/** `Today, March 3rd`, `Friday, March 7th`; another text on the next day. */
export function scheduleDay(window: ScheduleWindow | null | undefined, hasShortMonth = false): string {
  const start = window === 'Now' ? new Date() : toDate(startOf(window));
  if (!start) return '';
  today();
  const day = isToday(start) ? 'Today' : isTomorrow(start) ? 'Tomorrow' : format(start, 'EEEE');
  return `${day}, ${format(start, hasShortMonth ? 'MMM do' : 'MMMM do')}`;
}

/** `09:00 am - 05:30 pm`. */
export function scheduleTime(window: ScheduleWindow | null | undefined): string {
  if (typeof window === 'string') return window;
  if (!window?.start || !window.end) return '';
  const [start, end] = [toDate(window.start), toDate(window.end)];
  return start && end ? `${format(start, 'hh:mm aaa')} - ${format(end, 'hh:mm aaa')}` : 'Closed';
}

function startOf(window: ScheduleWindow | null | undefined): string | Date | undefined {
  return typeof window === 'object' ? window?.start : undefined;
}

function toDate(value: string | Date | undefined): Date | undefined {
  const date = new Date(value ?? NaN);
  return isValid(date) ? date : undefined;
}
