import { Component, computed, input } from '@angular/core';
import { type ProductModel } from '../../../common/products/product_model';
import { ProductsHelper } from '../../../common/products/products_helper';

/** `3 cases, 2 bottles` */
@Component({ selector: 'ov-stock-unit-summary', template: '{{ text() }}' })
export class StockUnitSummaryComponent {
  readonly products = input<ProductModel[]>();

  protected readonly text = computed(() =>
    ProductsHelper.stockUnitsSummary(this.products() ?? [])
      .map(({ count, unit }) => `${count} ${unit}`)
      .join(', '),
  );
}
