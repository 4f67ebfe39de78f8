import { computed, signal, type Signal } from '@angular/core';
import { ProductModel } from '../../common/products/product_model';
import { type ProductRecord } from '../../platform/records/product_records';

const changes = signal(0);

export function productChanged(): void {
  changes.update(count => count + 1);
}

/**
 * An input's product as a model. Products are changed in place (an option is chosen, a heart is clicked); who did so
 * calls `productChanged()`, and what a component derives from this is then read anew.
 */
export function followedProduct(product: Signal<ProductModel | ProductRecord | null | undefined>): Signal<ProductModel | undefined> {
  return computed(
    () => {
      changes();
      const value = product();
      return value instanceof ProductModel ? value : value ? new ProductModel(value) : undefined;
    },
    { equal: () => false },
  );
}
