import { endOfDay, isValid, parseISO } from 'date-fns';
import { type ListedEvent } from './event_record';

/** Whether tickets are no longer sold: their sale has ended, or the event itself has. */
export function isSaleOver({ sale_end_date, end_time, all_day }: Pick<ListedEvent, 'sale_end_date' | 'end_time' | 'all_day'>, now = new Date()): boolean {
  const end = parseISO(end_time ?? '');
  const ends = [parseISO(sale_end_date ?? ''), all_day && isValid(end) ? endOfDay(end) : end];
  return ends.some(time => isValid(time) && time <= now);
}
