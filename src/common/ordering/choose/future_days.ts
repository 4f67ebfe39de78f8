import { addDays, format, startOfToday } from 'date-fns';

/** The days that a shopper may ask for beyond the times that a store offers. */
export class FutureDays {
  readonly earliest = addDays(startOfToday(), 7);
  readonly latest = addDays(startOfToday(), 90);
  /** Written as the field takes a day, too. */
  readonly rule = `Please choose a day from ${[this.earliest, this.latest].map(day => format(day, 'M/d/yyyy')).join(' to ')}`;
}
