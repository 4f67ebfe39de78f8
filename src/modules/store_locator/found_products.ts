import { Component, computed, inject, input } from '@angular/core';
import { productsForSale } from '../../common/merchants/cards/card_store';
import { type ListedStore } from '../../common/merchants/stores_list_service';
import { BaseWidgetController } from '../../common/widget/base_widget_controller';
import { ProductsBrowser } from '../products/browser/products_browser';

/** What a store sells of the products that it was found by. */
@Component({
  selector: 'ov-found-products',
  imports: [ProductsBrowser],
  template: `
    @if (ids().length) {
      <ov-products-browser itemStyle="list" [allMerchantProducts]="true" [merchantId]="merchant().id" [queryParams]="{ ids: ids() }" [storeUrl]="storeUrl()" />
    }
  `,
})
export class FoundProducts {
  readonly merchant = input.required<ListedStore>();
  private readonly widget = inject<BaseWidgetController<'StoreLocator'>>(BaseWidgetController);
  protected readonly storeUrl = computed(() => this.widget.getWidgetParam('store_front_url') as string | undefined);
  protected readonly ids = computed(() => productsForSale(this.merchant()).flatMap(({ id }) => id ?? []));
}
