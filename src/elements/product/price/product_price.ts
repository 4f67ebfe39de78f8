import { Component, computed, input } from '@angular/core';
import { type ProductModel } from '../../../common/products/product_model';
import { followedProduct } from '../followed_product';
import { readingStop } from '../item/card';
import { formatPrice } from '../../../common/products/format_price';

/** What the product costs, or from where to where its options do. */
@Component({
  selector: 'ov-product-price',
  templateUrl: './product_price.html',
  styleUrl: './product_price.css',
})
export class ProductPriceComponent {
  protected readonly tabStop = readingStop();
  readonly product = input<ProductModel | null>();
  private readonly model = followedProduct(this.product);

  protected readonly lowest = computed(() => textOf(this.model()?.priceRange?.lowest));
  protected readonly highest = computed(() => textOf(this.model()?.priceRange?.highest));
  protected readonly price = computed(() => textOf(this.model()?.price));
  protected readonly originalPrice = computed(() => textOf(this.model()?.originalPrice));
}

function textOf(amount: number | null | undefined): string | undefined {
  return amount == null || Number.isNaN(amount) ? undefined : formatPrice(amount);
}
