import type { CartLines } from './cart_lines';
import type { OtherTabs } from './other_tabs';
import { hasChanges, type CartChanges, type UnsavedChanges } from './unsaved_changes';
import type { Id } from '../records/product_records';

/** What a store's server may not have. */
export interface StoreChanges {
  merchantId: Id;
  changes: CartChanges;
}

interface LeftStore {
  merchantId: Id;
  /** Shrinks while the changes are still being sent. */
  unsaved: UnsavedChanges;
  time: number;
}

/** What was not saved when the shopper went to another store. It is made again when the shopper returns. */
export class LeftStores {
  readonly #stores = new Map<string, LeftStore>();

  constructor(private readonly otherTabs: OtherTabs) {}

  leave({ merchantId, unsaved }: { merchantId: CartLines['merchantId']; unsaved: UnsavedChanges }): void {
    if (merchantId != null && hasChanges(unsaved.all())) this.#stores.set(String(merchantId), { merchantId, unsaved, time: Date.now() });
  }

  /** Undefined for a store that was not left. */
  changesAt(merchantId: Id): CartChanges | undefined {
    const left = this.#stores.get(String(merchantId));
    return left && this.#changesOf(left);
  }

  forget(merchantId: Id): void {
    this.#stores.delete(String(merchantId));
  }

  takeAll(): StoreChanges[] {
    const left = [...this.#stores.values()].map(store => ({ merchantId: store.merchantId, changes: this.#changesOf(store) }));
    this.#stores.clear();
    return left;
  }

  /** The store's changes without what another tab has changed since. */
  #changesOf({ merchantId, unsaved, time }: LeftStore): CartChanges {
    return this.otherTabs.withoutChangedSince(time, unsaved.all(), merchantId);
  }
}
