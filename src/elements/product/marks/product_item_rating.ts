import { Component, input } from '@angular/core';
import { mdiStar, mdiStarOutline } from '@mdi/js';
import { type ProductRecord } from '../../../platform/records/product_records';
import { type ProductModel } from '../../../common/products/product_model';
import { fromJson } from '../../../common/ui/from_json';
import { Icon } from '../../../common/ui/icon/icon';
import { readingStop } from '../item/card';
import { isRated, ProductRatingPipe } from '../reviews/product_rating_pipe';

/** A star and how the product was rated. */
@Component({
  selector: 'ov-product-item-rating',
  imports: [Icon, ProductRatingPipe],
  template: `
    @let isRow = direction() === 'horizontal';
    @let rating = product() | productRating: isRow;
    <span class="ov-product-rating" role="img" [attr.tabindex]="tabStop" [class.ov-is-row]="isRow" [attr.aria-label]="'Product rating is ' + rating">
      <ov-icon [path]="isRated(product()) ? icons.mdiStar : icons.mdiStarOutline" />{{ rating }}
    </span>
  `,
  styles: `
    .ov-product-rating {
      display: inline-flex;
      flex-direction: column;
      align-items: center;
      font-size: 12px;
      line-height: 14px;
    }
    .ov-product-rating.ov-is-row {
      flex-direction: row;
      gap: 4px;
      font-size: 14px;
      line-height: 20px;
    }
  `,
})
export class ProductItemRatingComponent {
  protected readonly tabStop = readingStop();
  readonly product = input(undefined, { transform: fromJson<ProductRecord | ProductModel> });
  // inside, `style` would be the element's own
  readonly direction = input<string | null | undefined>('vertical', { alias: 'style' });
  protected readonly isRated = isRated;
  protected readonly icons = { mdiStar, mdiStarOutline };
}
