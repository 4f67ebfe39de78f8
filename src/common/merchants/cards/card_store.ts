import { type StoreHours } from '../../hours/store_hours';
import { type ProductRecord } from '../../../platform/records/product_records';
import { type Business } from '../business';

/** A store as cards and rows show it, for example a `ListedStore`. Each finder fills in what it knows. */
export interface CardStore extends Business {
  store_hours?: StoreHours;
  /** The products that the store was searched by, as far as it has them. */
  available_products?: ProductRecord[];
  /** The distance in miles. */
  distance_from_user?: number;
  /** The store that the shopper buys from. */
  isCurrent?: boolean;
  /** `feature_path` is the address of the store's picture. */
  app_info?: { feature_path?: string } | null;
}

/** `3 items`: what the store has of the products that were searched for. */
export function availableProducts(store: CardStore | null | undefined): string {
  const count = store?.available_products?.length ?? 0;
  return count ? `${count} item${count > 1 ? 's' : ''}` : '';
}
