import { Component, computed, input } from '@angular/core';
import { mdiBookmark, mdiBookmarkOutline } from '@mdi/js';
import { type ProductModel } from '../../../common/products/product_model';
import { Icon } from '../../../common/ui/icon/icon';
import { followedProduct } from '../followed_product';
import { readingStop } from '../item/card';
import { TooltipDirective } from '../../../common/ui/tooltip/tooltip';

/** A bookmark on what the store's staff picked; filled when they say why. */
@Component({
  selector: 'ov-product-item-staff-pick',
  imports: [Icon, TooltipDirective],
  template: `
    @if (staffPick(); as pick) {
      <span
        class="ov-staff-pick ov-primary-alt-color"
        role="img"
        [attr.tabindex]="tabStop"
        aria-label="This product is a staff pick"
        [ovTooltip]="pick.tooltip"
      >
        <ov-icon [path]="pick.icon" />
      </span>
    }
  `,
  styles: '.ov-staff-pick { display: flex; color: var(--ov-action-text) }',
})
export class ProductItemStaffPickComponent {
  protected readonly tabStop = readingStop();
  readonly product = input<ProductModel>();
  private readonly model = followedProduct(this.product);

  protected readonly staffPick = computed(() => {
    if (!this.model()?.isStaffPick()) return undefined;
    return this.model()!.hasStaffPickDescription()
      ? { icon: mdiBookmark, tooltip: 'Staff Pick - Click to see our notes' }
      : { icon: mdiBookmarkOutline, tooltip: 'Staff Pick' };
  });
}
