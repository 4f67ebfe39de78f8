import { InjectionToken } from '@angular/core';
import { type ProductModel } from '../../../common/products/product_model';

/**
 * What the screen around a product's page decides about it, see `src/modules/products/view/`. On a merchant's own page nobody
 * provides one, and the configuration decides alone.
 */
export interface ProductPlace {
  readonly showRatings: () => boolean;
  readonly showRelatedProducts: () => boolean;
  /** What links to the product begin with; nothing to share without it. */
  readonly sharedAddress: () => string | undefined;
  readonly showSubscribeToBackToStock: () => boolean;
  /** A line that asks the screen to look in other stores, in place of their list. */
  readonly showCheckAvailabilityButton: () => boolean;
  /** One button in place of price and quantity: whoever has the product makes an offer. */
  readonly offerMode: () => boolean;
  checkAvailability(product: ProductModel): void;
  askForOffers(product: ProductModel): void;
  /** Everything else with this property. */
  openProperty(name: string, value: string): void;
}

export const PRODUCT_PLACE = new InjectionToken<ProductPlace>('PRODUCT_PLACE');
