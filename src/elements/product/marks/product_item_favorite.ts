import { Component, computed, inject, input } from '@angular/core';
import { mdiHeart, mdiHeartOutline } from '@mdi/js';
import { type ProductModel } from '../../../common/products/product_model';
import { type ProductRecord } from '../../../platform/records/product_records';
import { StopEventDirective } from '../../../common/ui/stop_event';
import { Icon } from '../../../common/ui/icon/icon';
import { ProductListsService } from '../../product_lists/product_lists_service';
import { followedProduct } from '../followed_product';
import { OfProductDirective } from '../item/card';

/** A heart that puts the product among the shopper's favourites and takes it out. It flips when the server has agreed. */
@Component({
  selector: 'ov-product-item-favorite',
  imports: [Icon, OfProductDirective, StopEventDirective],
  template: `
    <button
      type="button"
      ovOfProduct
      ovStopEvent
      data-once
      [class]="isFavorite() ? 'ov-favorite ov-is-favorite ov-primary-alt-color' : 'ov-favorite'"
      [attr.aria-label]="isFavorite() ? 'Remove from favorites' : 'Add to Favorites'"
      (click)="toggle()"
    >
      <ov-icon [path]="isFavorite() ? icons.mdiHeart : icons.mdiHeartOutline" />
    </button>
  `,
  styleUrl: './product_item_favorite.css',
})
export class ProductItemFavoriteComponent {
  private readonly lists = inject(ProductListsService);

  readonly product = input<ProductModel | ProductRecord>();
  private readonly model = followedProduct(this.product);
  protected readonly isFavorite = computed(() => this.lists.isFavorite(this.model()));
  protected readonly icons = { mdiHeart, mdiHeartOutline };

  protected toggle(): void {
    const product = this.product();
    if (product) this.lists.updateProductListItem(product, !this.isFavorite(), 'favorites');
  }
}
