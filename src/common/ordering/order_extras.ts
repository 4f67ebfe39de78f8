import { signal } from '@angular/core';
import { type ScheduleWindow } from '../texts/schedule_texts';
import { type TransactionOption } from './order_choices';

/** What a store offers for one order. */
export interface Extras {
  readonly options: readonly TransactionOption[];
  readonly curbsidePickup: TransactionOption | undefined;
  readonly windows: readonly ScheduleWindow[];
}

/** Times run out while somebody thinks. */
const FRESH_FOR_MS = 60_000;

/**
 * The options and times of the order. They hang on the bottles, the offer type and the address, so a new tip, coupon or
 * card asks for the total alone.
 */
export class OrderExtras {
  readonly current = signal<Extras | undefined>(undefined);
  private known: { question: string; time: number; answer: Promise<Extras> } | undefined;

  async load(question: string, ask: () => Promise<[options: readonly TransactionOption[], windows: readonly ScheduleWindow[]]>): Promise<Extras> {
    if (this.known?.question !== question || Date.now() - this.known.time > FRESH_FOR_MS) {
      const answer = ask().then(([options, windows]) => {
        const curbsidePickup = options.find(isCurbside);
        return { options: options.filter(option => option !== curbsidePickup), curbsidePickup, windows };
      });
      this.known = { question, time: Date.now(), answer };
      answer.catch(() => (this.known = undefined));
    }
    return this.known.answer;
  }
}

function isCurbside({ key }: TransactionOption): boolean {
  return key.toLowerCase().includes('curbside');
}
