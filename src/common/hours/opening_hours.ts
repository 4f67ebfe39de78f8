/**
 * Reads the weekly hours that merchants keep. Every front end words the answers for itself.
 *
 * Times are those of the device's clock. Dates are made from calendar fields and never by adding hours, so a day that
 * gains or loses one keeps its times.
 */

export const WEEKDAYS = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'] as const;
export type Weekday = (typeof WEEKDAYS)[number];

/** "HH:MM" on a 24-hour clock. Equal times mean closed, and so does a time that is missing or cannot be read. */
export interface DayHours {
  opening?: string | null;
  closing?: string | null;
  /** The regular hours that an exception replaced. */
  original_hours?: DayHours | null;
}

export type WeekHours = Partial<Record<Weekday, DayHours | null>>;

/** A stretch of open hours. It may end on the next day. */
export interface OpenTime {
  day: Weekday;
  opening: Date;
  closing: Date;
}

/**
 * The days of a table in its order. A closed one may be missing there, because answers come without what the server writes as
 * null: then the week begins on Sunday if the table does, else on Monday.
 */
export function wholeWeek<Day>(hours: Readonly<Record<string, Day>>): [name: string, day: Day | undefined][] {
  const listed = Object.keys(hours);
  const [sunday, ...others] = WEEKDAYS;
  const days = !listed.length || listed.length >= WEEKDAYS.length ? listed : listed[0] === sunday ? WEEKDAYS : [...others, sunday];
  return days.map(name => [name, hours[name]]);
}

/** A store that lists no day at all has told no hours. */
export function areHoursTold<Week extends object>(hours: Week | null | undefined): hours is Week {
  return Object.keys(hours ?? {}).length > 0;
}

export function weekdayOf(date: Date): Weekday {
  return WEEKDAYS[date.getDay()]!;
}

/** The stretch that begins on the date's day; undefined when the business is closed then. */
export function openTimeOn(date: Date, hours: WeekHours | null | undefined): OpenTime | undefined {
  const day = weekdayOf(date);
  const opening = timeOn(date, hours?.[day]?.opening);
  const closing = timeOn(date, hours?.[day]?.closing);
  if (!opening || !closing || opening.getTime() === closing.getTime()) return undefined;
  // Where the clocks change, the day itself may lack the hour.
  return { day, opening, closing: closing < opening ? timeOn(daysFrom(date, 1), hours?.[day]?.closing)! : closing };
}

/** The stretch that the instant lies in, which may have begun the day before. Both ends belong to it. */
export function openTimeAt(now: Date, hours: WeekHours | null | undefined): OpenTime | undefined {
  return [0, -1].map(days => openTimeOn(daysFrom(now, days), hours)).find(time => time && time.opening <= now && now <= time.closing);
}

export function isOpenAt(now: Date, hours: WeekHours | null | undefined): boolean {
  return openTimeAt(now, hours) !== undefined;
}

/** The next opening after the instant, within a week. */
export function nextOpeningAfter(now: Date, hours: WeekHours | null | undefined): OpenTime | undefined {
  return [0, 1, 2, 3, 4, 5, 6, 7].map(days => openTimeOn(daysFrom(now, days), hours)).find(time => time && time.opening > now);
}

/** The same time of day, some days later. */
export function daysFrom(date: Date, days: number): Date {
  const other = new Date(date);
  other.setDate(date.getDate() + days);
  return other;
}

function timeOn(date: Date, time: string | null | undefined): Date | undefined {
  const parts = /^\s*(\d{1,2}):(\d{2})/.exec(time ?? '');
  if (!parts || Number(parts[1]) > 24 || Number(parts[2]) > 59) return undefined;
  return new Date(date.getFullYear(), date.getMonth(), date.getDate(), Number(parts[1]), Number(parts[2]));
}
