/** A name's place is the number of the day, as dates count them. */
export const WEEKDAY_NAMES = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'] as const;

export const WORKING_DAYS: readonly number[] = [1, 2, 3, 4, 5];

/** Days from 7 on are those of the following weeks. */
export function isWorkingDay(day: number): boolean {
  return WORKING_DAYS.includes(day % 7);
}
