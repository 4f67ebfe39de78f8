import { signal } from '@angular/core';
import { addDays, startOfDay } from 'date-fns';
import { onceInWindow } from '../../platform/window/window_store';

/** Whoever reads it is drawn anew on the next day: a page may stay open overnight. */
export function today(): string {
  return onceInWindow('today', () => {
    const day = signal(new Date().toDateString());
    const look = () => day.set(new Date().toDateString());
    const waitForMidnight = () => {
      const now = new Date();
      setTimeout(() => (look(), waitForMidnight()), addDays(startOfDay(now), 1).getTime() - now.getTime());
    };
    waitForMidnight();
    // A device that sleeps stops its clocks.
    document.addEventListener('visibilitychange', look);
    return day;
  })();
}
