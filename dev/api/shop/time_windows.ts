import { type Merchant } from '../data/merchants.ts';
import { record, text } from '../fields.ts';

export interface TimeWindow {
  start: string;
  end: string;
}

const WEEKDAYS = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'];
const DAYS_AHEAD = 7;
const WINDOW_HOURS = 2;

export const deliveryWindows = (merchant: Merchant, now?: Date) => upcomingWindows(merchant, 'delivery_hours', now);
export const pickupWindows = (merchant: Merchant, now?: Date) => upcomingWindows(merchant, 'business_hours', now);

/** The windows of the coming week that lie inside the merchant's hours and have not begun. */
function upcomingWindows(merchant: Merchant, hours: 'business_hours' | 'delivery_hours', now = new Date()): TimeWindow[] {
  const windows: TimeWindow[] = [];
  for (let day = 0; day < DAYS_AHEAD; day++) {
    const date = new Date(now.getFullYear(), now.getMonth(), now.getDate() + day);
    const open = record(record(merchant[hours])[WEEKDAYS[date.getDay()]!]);
    const closing = at(date, text(open['closing']));
    for (let start = at(date, text(open['opening'])), end; start < closing; start = end) {
      end = later(start, WINDOW_HOURS);
      if (start > now) windows.push({ start: storeTime(start), end: storeTime(end < closing ? end : closing) });
    }
  }
  return windows;
}

/** Whether somebody could bring it at once. */
export function isDelivering(merchant: Merchant, now = new Date()): boolean {
  const open = record(record(merchant['delivery_hours'])[WEEKDAYS[now.getDay()]!]);
  return at(now, text(open['opening'])) <= now && now < at(now, text(open['closing']));
}

function at(date: Date, time: string): Date {
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  return new Date(date.getFullYear(), date.getMonth(), date.getDate(), hours, minutes);
}

function later(date: Date, hours: number): Date {
  return new Date(date.getTime() + hours * 3_600_000);
}

/** The time of the store's clock, with its zone: "2026-06-14T10:00:00.000-04:00". */
function storeTime(date: Date): string {
  const offset = -date.getTimezoneOffset();
  const zone = `${offset < 0 ? '-' : '+'}${[Math.abs(offset) / 60, Math.abs(offset) % 60].map(part => String(Math.floor(part)).padStart(2, '0')).join(':')}`;
  return new Date(date.getTime() + offset * 60_000).toISOString().replace('Z', zone);
}
