import { Component, computed, inject, input } from '@angular/core';
import { type ProductModel } from '../../../common/products/product_model';
import { type ProductOption, type ProductRecord } from '../../../platform/records/product_records';
import { PageCart } from '../item/page_cart';

/** How much of an option the cart holds, in cases, packs or bottles. */
@Component({
  selector: 'ov-product-in-cart-reflection',
  template: `
    @if (breakdown(); as breakdown) {
      <span
        >In Cart: <b data-hook="cart-items-breakdown">{{ breakdown }}</b></span
      >
    }
  `,
  styles: 'b { font-weight: 600 }',
})
export class ProductInCartReflectionComponent {
  private readonly cart = inject(PageCart).content;

  readonly product = input<ProductModel | ProductRecord>();
  readonly option = input<ProductOption>();
  protected readonly breakdown = computed(() => {
    const option = this.option();
    const counts = option?.option_id == null ? [] : this.cart().stockUnitsSummaryByOption(option);
    return counts.map(({ count, unit }) => `${count} ${unit}`).join(', ');
  });
}
