import { Component, computed, input } from '@angular/core';
import { mdiBookmark, mdiBookmarkOutline } from '@mdi/js';
import { type ProductModel } from '../../../common/products/product_model';
import { Icon } from '../../../common/ui/icon/icon';
import { followedProduct } from '../followed_product';

/** The bookmark on the product's own page, where the staff's notes stand below it. */
@Component({
  selector: 'ov-product-staff-pick',
  imports: [Icon],
  template: `
    @if (model()?.isStaffPick()) {
      <span class="ov-staff-pick ov-primary-alt-color" role="img" aria-label="Staff pick"><ov-icon [path]="icon()" /></span>
    }
  `,
  styles: `
    .ov-staff-pick {
      display: flex;
      color: var(--ov-action-text);
    }
    .ov-staff-pick ov-icon {
      width: 22px;
      height: 22px;
    }
  `,
})
export class ProductStaffPickComponent {
  readonly product = input<ProductModel>();
  protected readonly model = followedProduct(this.product);
  protected readonly icon = computed(() => (this.model()?.hasStaffPickDescription() ? mdiBookmark : mdiBookmarkOutline));
}
