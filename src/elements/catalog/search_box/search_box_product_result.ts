import { Component, computed, inject, input } from '@angular/core';
import { CART_STORE } from '../../../common/cart_store';
import { ProductOptionsPipe } from '../../../common/texts/text_pipes';
import { ProductImageComponent } from '../../product/picture/product_image';
import { ProductPriceComponent } from '../../product/price/product_price';
import { type ProductResult } from './search_preview';
import { VisibleName } from '../../../common/ui/visible_name';

@Component({
  selector: 'ov-search-box-product-result',
  imports: [VisibleName, ProductImageComponent, ProductOptionsPipe, ProductPriceComponent],
  template: `
    @let product = result().product;
    <div class="ov-found-product">
      <!-- The row is this link; the tags are links of their own beside it. -->
      <a class="ov-found search-result search-result-type-product" tabindex="0" [attr.href]="result().url" [attr.aria-label]="product.name + ' search result'">
        <span ovVisibleName keepsLabel
          ><span class="ov-found-picture"><ov-product-image inert size="medium" [product]="product" /></span>
          <span class="ov-found-texts">
            <span class="ov-found-name">{{ product.name }}</span>
            <span class="ov-found-note">{{ product | productOptions: true }}</span>
          </span>
          @if (isForSale()) {
            <ov-product-price class="ov-found-price" [product]="product" />
          }</span
      ></a>
      @if (result().tags.length) {
        <div class="ov-found-tags" role="group" aria-label="Product properties">
          @for (tag of result().tags; track $index) {
            <a class="ov-found-tag" [attr.href]="tag.url">{{ tag.name }}</a>
          }
        </div>
      }
    </div>
  `,
  styleUrl: './row.css',
})
export class SearchBoxProductResultComponent {
  private readonly cartStore = inject(CART_STORE);

  readonly result = input.required<ProductResult>();
  protected readonly isForSale = computed(() => this.cartStore.isForSale(this.result().product));
}
