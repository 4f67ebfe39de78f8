import { format, isValid } from 'date-fns';
import { type ScheduleWindow } from '../texts/schedule_texts';

/** A window by the store's clock. */
export type StoreWindow = 'Now' | { readonly start: Date; readonly end: Date };

/**
 * Reads a window as the store's clock shows it, wherever the shopper's device is: the server writes the store's own time,
 * and behind the point its zone. Undefined for what is no time.
 */
export function storeWindow(window: ScheduleWindow | undefined): StoreWindow | undefined {
  if (typeof window !== 'object') return window === 'Now' ? window : undefined;
  const [start, end] = [window.start, window.end].map(time => (time instanceof Date ? time : new Date(time?.split('.')[0] ?? NaN)));
  return isValid(start) && isValid(end) ? { start: start!, end: end! } : undefined;
}

/** For a window that the server has not offered: as it writes its own. */
export function serverTime(time: Date): string {
  return format(time, "yyyy-MM-dd'T'HH:mm:ss.SSSxxx");
}

export interface OfferedWindow {
  /** What the server takes back. */
  readonly offer: ScheduleWindow;
  readonly window: StoreWindow;
}

/** The windows of each day, the earliest day first, and within a day in the order offered. */
export function windowsByDay(offers: readonly ScheduleWindow[]): OfferedWindow[][] {
  const days = new Map<string, OfferedWindow[]>();
  for (const offer of offers) {
    const window = storeWindow(offer);
    if (!window) continue;
    const day = startOf(window).toDateString();
    days.set(day, [...(days.get(day) ?? []), { offer, window }]);
  }
  return [...days.values()].toSorted(([one], [other]) => startOf(one!.window).getTime() - startOf(other!.window).getTime());
}

function startOf(window: StoreWindow): Date {
  return window === 'Now' ? new Date() : window.start;
}

export function isSameWindow(one: ScheduleWindow | undefined, other: ScheduleWindow | undefined): boolean {
  return JSON.stringify(one) === JSON.stringify(other);
}
