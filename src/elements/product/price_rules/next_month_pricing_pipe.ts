import { Pipe, type PipeTransform } from '@angular/core';
import { type PricingPeriod } from './price_rule_records';

const MONTHS_AWAY: Record<PricingPeriod, number> = { previous: -1, current: 0, next: 1 };

/** `{{ today | nextMonthPricing: 'next' }}`: `April`, also on the 31st of March. */
@Pipe({ name: 'nextMonthPricing' })
export class NextMonthPricingPipe implements PipeTransform {
  transform(date: Date, period: string): string | undefined {
    if (!Object.hasOwn(MONTHS_AWAY, period)) return undefined;
    const month = new Date(date.getFullYear(), date.getMonth() + MONTHS_AWAY[period as PricingPeriod], 1);
    return month.toLocaleDateString(undefined, { month: 'long' });
  }
}
