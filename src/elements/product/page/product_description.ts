import { Component, computed, input } from '@angular/core';
import { type ProductRecord } from '../../../platform/records/product_records';
import { SafeHtmlPipe } from '../../../common/markup/safe_html_pipe';
import { type ProductModel } from '../../../common/products/product_model';
import { fromJson } from '../../../common/ui/from_json';
import { followedProduct } from '../followed_product';

/** What the merchant wrote about the product, with the merchant's own layout. */
@Component({
  selector: 'ov-product-description',
  imports: [SafeHtmlPipe],
  template: `
    @if (description(); as description) {
      <div class="ov-description" tabindex="0" data-hook="product-description" [innerHTML]="description | safeHtml"></div>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .ov-description {
      overflow-wrap: anywhere;
      user-select: text;
    }
  `,
})
export class ProductDescriptionComponent {
  readonly product = input(undefined, { transform: fromJson<ProductRecord | ProductModel> });
  private readonly model = followedProduct(this.product);
  protected readonly description = computed(() => this.model()?.description);
}
