import { DestroyRef, inject, untracked, type Signal } from '@angular/core';
import { type ProductRecord } from '../../platform/records/product_records';
import { ProductModel } from '../../common/products/product_model';
import { productChanged } from './followed_product';

const LOOK_EVERY_MS = 100;

/**
 * Merchants' pages and our older screens put another option into the product that they gave an element, and tell nobody.
 * A glance now and then costs nothing; our own components pass models and say when they change them.
 */
export function noticeChoicesOutside(product: Signal<ProductRecord | ProductModel | undefined>): void {
  let seen = { record: undefined as unknown, option: undefined as unknown };
  const look = setInterval(() => {
    const record = untracked(product);
    if (!record || record instanceof ProductModel) return;
    const { option } = record;
    const isReplaced = seen.record === record && seen.option !== option;
    seen = { record, option };
    if (isReplaced) productChanged();
  }, LOOK_EVERY_MS);
  inject(DestroyRef).onDestroy(() => clearInterval(look));
}
