import type { ProductRecord } from '../records/product_records';
import type { AnalyticsDispatcher } from '../analytics/analytics_dispatcher';
import { analyticsItem, RETAIL } from '../analytics/analytics_records';
import { tellPage } from '../analytics/page_events_tracker';

export interface CartReport {
  product: Pick<ProductRecord, 'id' | 'name' | 'option'>;
  difference: number;
}

/**
 * Tells what the shopper has put into the cart or taken out: the page's own scripts at once, which may open a small cart at it, and
 * trackers once the server has it, since a bottle that it refuses was never there. What a page can't save any more is reported by
 * the one that does, see `keep_unsaved_changes.ts`.
 */
export class CartReports {
  /** By option: the server may name a unit where the shopper chose none. */
  readonly #changes = new Map<string, CartReport>();

  constructor(private readonly analytics: AnalyticsDispatcher) {}

  note(product: CartReport['product'], difference: number): void {
    const { id, name, option } = product;
    const item = analyticsItem({ id, name, quantity: Math.abs(difference) }, String(option?.price ?? ''));
    // Merchants pass it on to their advertising.
    if (difference > 0) tellPage('OV_addToCart', { ...item, ...RETAIL });
    if (difference < 0) tellPage('OV_removeFromCart', item);
    this.noteForTrackers(product, difference);
  }

  noteForTrackers({ id, name, option }: CartReport['product'], difference: number): void {
    const key = String(option?.option_id);
    this.#changes.set(key, { product: { id, name, option }, difference: difference + (this.#changes.get(key)?.difference ?? 0) });
  }

  drop({ option }: ProductRecord): void {
    this.#changes.delete(String(option?.option_id));
  }

  takeAll(): CartReport[] {
    const changes = [...this.#changes.values()];
    this.#changes.clear();
    return changes;
  }

  send(): void {
    for (const { product, difference } of this.takeAll()) {
      const item = { ...product, quantity: Math.abs(difference), isKnownToPage: true };
      if (difference > 0) this.analytics.addToCart(item);
      if (difference < 0) this.analytics.removeFromCart(item);
    }
  }
}
