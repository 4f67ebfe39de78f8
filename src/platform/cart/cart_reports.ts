import type { ProductRecord } from '../records/product_records';
import type { AnalyticsDispatcher } from '../analytics/analytics_dispatcher';

/** Tells trackers what the shopper has put into the cart or taken out, once the server has it: a bottle that it refuses was never there. */
export class CartReports {
  /** By option: the server may name a unit where the shopper chose none. */
  readonly #changes = new Map<string, { product: ProductRecord; difference: number }>();

  constructor(private readonly analytics: AnalyticsDispatcher) {}

  note(product: ProductRecord, difference: number): void {
    const id = String(product.option?.option_id);
    this.#changes.set(id, { product, difference: difference + (this.#changes.get(id)?.difference ?? 0) });
  }

  drop({ option }: ProductRecord): void {
    this.#changes.delete(String(option?.option_id));
  }

  send(): void {
    const changes = [...this.#changes.values()];
    this.#changes.clear();
    for (const { product, difference } of changes) {
      const { id, name, option } = product;
      const item = { id, name, option, quantity: Math.abs(difference) };
      try {
        if (difference > 0) this.analytics.addToCart(item);
        if (difference < 0) this.analytics.removeFromCart(item);
      } catch (error) {
        // Statistics never fail a change.
        console.warn('The change of the cart could not be reported.', error);
      }
    }
  }
}
