import { computed, signal } from '@angular/core';
import { type OfferType } from '../../platform/client/records';
import { withinPatience } from '../../platform/client/within_patience';
import { type ScheduleWindow } from '../texts/schedule_texts';
import { type transactions } from './checkout_calls';
import { type TransactionOption } from './order_choices';
import { type Id } from '../../platform/records/product_records';

/** What a store offers for one order. */
export interface Extras {
  readonly options: readonly TransactionOption[];
  readonly curbsidePickup: TransactionOption | undefined;
  readonly windows: readonly ScheduleWindow[];
}

interface Wish {
  readonly merchantId: Id | undefined;
  readonly offer_type: OfferType;
  readonly address: { readonly id?: unknown } | undefined;
  readonly products: unknown;
}

/** Times run out while somebody thinks. */
const FRESH_FOR_MS = 60_000;
/** What comes later counts with the next total. */
const PATIENCE_MS = 10_000;

const NO_EXTRAS: Extras = { options: [], curbsidePickup: undefined, windows: [] };

/**
 * The options and times of the order. They hang on the bottles, the offer type and the address, so a new tip, coupon or
 * card asks for the total alone.
 *
 * The order has its price without them, too. While one can't be had, that of the last order which went the same way holds.
 */
export class OrderExtras {
  readonly current = signal<Extras>(NO_EXTRAS);
  private way: string | undefined;
  private readonly options = new OfferedItems<TransactionOption>();
  private readonly windows = new OfferedItems<ScheduleWindow>();
  /** The store may have times, and nobody knows them. */
  readonly lacksWindows = computed(() => this.windows.isMissing() && this.current().windows.length === 0);

  constructor(private readonly calls: ReturnType<typeof transactions>) {}

  /** An order was refused, maybe for its time. */
  forgetTimes(): void {
    this.windows.forget();
  }

  /** `order` is the wish as the server takes it. False when the answer doesn't count any more. */
  async load({ merchantId, offer_type, address, products }: Wish, order: object, isNewest: () => boolean): Promise<boolean> {
    const way = JSON.stringify([merchantId, offer_type, address?.id]);
    const question = way + JSON.stringify(products);
    const askForWindows = async () => {
      if (offer_type === 'pick_up') return this.calls.getPickupDays(merchantId, order);
      return offer_type === 'delivery' ? this.calls.getDeliveryTimes(merchantId, address, order) : [];
    };
    const [options, windows] = await Promise.all([
      this.options.load(question, async () => (await this.calls.getOrderOptions(merchantId, offer_type, order)).order_options),
      this.windows.load(question, askForWindows),
    ]);
    if (!isNewest()) return false;
    const before = way === this.way ? this.current() : NO_EXTRAS;
    const curbsidePickup = options?.find(isCurbside);
    this.current.set({
      ...before,
      ...(options && { options: options.filter(option => option !== curbsidePickup), curbsidePickup }),
      ...(windows && { windows }),
    });
    this.way = way;
    return true;
  }
}

class OfferedItems<Item> {
  readonly isMissing = signal(false);
  private known: { question: string; time: number; answer: Promise<readonly Item[] | undefined> } | undefined;

  forget(): void {
    this.known = undefined;
  }

  /** An offer that can't be had is undefined. */
  async load(question: string, ask: () => Promise<readonly Item[] | undefined>): Promise<readonly Item[] | undefined> {
    if (this.known?.question !== question || Date.now() - this.known.time > FRESH_FOR_MS) {
      const known = { question, time: Date.now(), answer: ask() };
      this.known = known;
      known.answer.catch(() => this.known === known && (this.known = undefined));
    }
    try {
      const items = (await withinPatience(this.known.answer, PATIENCE_MS)) ?? [];
      this.isMissing.set(false);
      return items;
    } catch (reason) {
      console.warn("The store's times or services can't be had:", reason);
      this.isMissing.set(true);
      return undefined;
    }
  }
}

function isCurbside({ key }: TransactionOption): boolean {
  return key.toLowerCase().includes('curbside');
}
