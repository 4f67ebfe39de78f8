import { endOfMonth, endOfWeek, startOfWeek } from 'date-fns';

/** What a listing is asked for. */
export interface EventFilter {
  readonly start_time?: string;
  readonly end_time?: string;
  readonly order_by?: string;
  readonly text?: string;
  readonly merchant_ids?: readonly unknown[];
}

export interface TimeTab {
  readonly title: string;
  readonly value: 'upcoming' | 'this_week' | 'this_month' | 'past';
  readonly filter: Pick<EventFilter, 'start_time' | 'end_time' | 'order_by'>;
}

export function timeTabs(now: Date): readonly [TimeTab, ...TimeTab[]] {
  const soonestFirst = { order_by: 'start_time ASC' };
  const time = now.toISOString();
  return [
    { title: 'Upcoming', value: 'upcoming', filter: { start_time: time, ...soonestFirst } },
    { title: 'This Week', value: 'this_week', filter: { start_time: startOfWeek(now).toISOString(), end_time: endOfWeek(now).toISOString(), ...soonestFirst } },
    { title: 'This Month', value: 'this_month', filter: { start_time: time, end_time: endOfMonth(now).toISOString(), ...soonestFirst } },
    { title: 'Past', value: 'past', filter: { end_time: time, order_by: 'start_time DESC' } },
  ];
}
