import { format, isValid } from 'date-fns';
import { type ScheduleWindow } from '../texts/schedule_texts';

/** A window by the store's clock. */
export type StoreWindow = 'Now' | { readonly start: Date; readonly end: Date };

const CLOCK_TIME = /^\d{4}-\d\d-\d\dT\d\d:\d\d(:\d\d)?/;
const ZONE = /([+-])(\d\d):?(\d\d)$/;
const MINUTE_MS = 60_000;

/**
 * Reads a window as the store's clock shows it, wherever the shopper's device is: the server writes the store's own time,
 * and its zone behind it. Undefined for what is no time.
 */
export function storeWindow(window: ScheduleWindow | null | undefined): StoreWindow | undefined {
  if (!window || typeof window !== 'object') return window === 'Now' ? window : undefined;
  const [start, end] = [window.start, window.end].map(time => (time instanceof Date ? time : new Date(CLOCK_TIME.exec(time ?? '')?.[0] ?? NaN)));
  return isValid(start) && isValid(end) ? { start: start!, end: end! } : undefined;
}

/**
 * For a window that the server has not offered: as it writes its own. What it has offered tells how far the store's clock is
 * from the shopper's, who may send a gift across the country.
 */
export function serverTime(time: Date, offers: readonly ScheduleWindow[] = []): string {
  const zone = -time.getTimezoneOffset() + minutesAhead(offers);
  const [hours, minutes] = [Math.floor(Math.abs(zone) / 60), Math.abs(zone) % 60].map(part => String(part).padStart(2, '0'));
  return `${format(time, "yyyy-MM-dd'T'HH:mm:ss.SSS")}${zone < 0 ? '-' : '+'}${hours}:${minutes}`;
}

/** The difference between both clocks, which change on one day, is the same all year. */
function minutesAhead(offers: readonly ScheduleWindow[]): number {
  for (const offer of offers) {
    const start = typeof offer === 'object' ? offer.start : undefined;
    const window = storeWindow(offer);
    if (typeof start !== 'string' || typeof window !== 'object' || !ZONE.test(start)) continue;
    return Math.round((window.start.getTime() - new Date(start).getTime()) / MINUTE_MS);
  }
  return 0;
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

export function isSameWindow(one: ScheduleWindow | null | undefined, other: ScheduleWindow | null | undefined): boolean {
  return JSON.stringify(one) === JSON.stringify(other);
}
