import { Component, computed, effect, inject, input } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { LoadFailed } from '../../../common/loading/load_failed';
import { loaded } from '../../../common/loading/loaded';
import { ProductModel } from '../../../common/products/product_model';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { ProductItemComponent } from '../../product/item/product_item';
import { orderHistory } from '../../../common/ordering/history/order_history_calls';
import { ProfilePageService } from '../profile/profile_page_service';
import { type SingleProductOrder } from '../../../common/ordering/history/order_records';

type ItemStatus = 'backordered_items' | 'stored_items';

/** What the buyer still waits for, or what the distributor keeps for the buyer. */
@Component({
  selector: 'ov-item-status',
  imports: [LoadFailed, MatProgressSpinner, ProductItemComponent],
  template: `
    @if (products(); as products) {
      <div class="ov-items" data-hook="results-items">
        <div class="ov-items-grid" data-hook="items-container">
          @for (product of products; track $index) {
            <ov-product-item [product]="product" />
          }
        </div>
      </div>
      @if (!products.length) {
        <p class="ov-list-note">{{ itemStatus() === 'stored_items' ? 'Nothing is stored for you.' : 'Nothing is on back order.' }}</p>
      }
    } @else if (answer.state() === 'loading') {
      <mat-progress-spinner class="ov-items-spinner" aria-label="Loading" mode="indeterminate" diameter="40" />
    }
    <ov-load-failed [of]="answer">The items could not be loaded.</ov-load-failed>
  `,
  styles: `
    .ov-items-grid {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(min(100%, 150px), 1fr));
      gap: 24px 16px;
    }
    .ov-items-spinner {
      margin: 32px auto;
    }
  `,
  styleUrl: '../../../common/lists/list.css',
})
export class ItemStatusComponent {
  private readonly sarvik = inject(SarvikApiService);
  private readonly configManager = inject(ElementsConfigManager);

  readonly itemStatus = input<ItemStatus>('backordered_items');
  /** Shown instead of the server's list. */
  readonly storedProducts = input<SingleProductOrder[]>();

  protected readonly answer = loaded({
    for: () => (this.storedProducts() ? undefined : this.configManager.actualEntity),
    ask: async entity => orderHistory(this.sarvik).itemStatus(entity),
  });
  protected readonly products = computed(() => {
    const { stored_items = [], backorder_items = [] } = this.answer.value() ?? {};
    const lines = this.storedProducts() ?? (this.answer.value() && (this.itemStatus() === 'stored_items' ? stored_items : backorder_items));
    return lines?.map(toTile);
  });

  constructor() {
    const profile = inject(ProfilePageService);
    effect(() => {
      const products = this.products();
      if (products) profile.setItemsCount(products.length);
    });
  }
}

/** A product card that tells how many there are, in the unit that it names; what can't be bought any more has no price. */
function toTile(line: SingleProductOrder): ProductModel {
  const product = ProductModel.fromSpo(line);
  product.history_count = product.quantityInUomForCurrentQty;
  const option = product.merchants?.[0]?.product_options?.[0];
  if (option?.max_purchase_quantity === 0) option.price = 0;
  return product;
}
