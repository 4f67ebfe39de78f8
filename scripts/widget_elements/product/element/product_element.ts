import { Component, inject, input, signal } from '@angular/core';
import { SarvikApiService } from '../../core/api/sarvik_api_service';
import { ProductModel } from '../../../common/products/product_model';
import { WidgetReadyComponent } from '../../core/application/widget_ready_component';
import { MerchantColors } from '../../core/ui/theme/merchant_colors';
import { ProductItemComponent } from '../item/product_item';
import { requestProduct } from './request_product';

/** A product by its id, wherever a merchant's page wants to sell it. */
@Component({
  selector: 'ov-product',
  imports: [ProductItemComponent],
  hostDirectives: [MerchantColors],
  template: `
    @if (product(); as product) {
      <a class="ov-product-link" tabindex="-1" [attr.href]="product.url"><ov-product-item [product]="product" /></a>
    } @else if (isLoading()) {
      <span class="ov-product-link ov-is-loading"></span>
    }
  `,
  styleUrls: ['../look.css', './product_element.css'],
})
export class ProductElementComponent extends WidgetReadyComponent {
  private readonly sarvik = inject(SarvikApiService);

  readonly productId = input<string | number | null>();
  readonly merchantId = input<string | number | null>();
  protected readonly isLoading = signal(true);
  protected readonly product = signal<ProductModel | undefined>(undefined);

  override ovWidgetReady(): void {
    const answer = requestProduct(this.sarvik, { productId: this.productId(), merchantId: this.merchantId() });
    if (!answer) return this.isLoading.set(false);
    answer.subscribe({
      next: ({ products: [product] }) => {
        this.isLoading.set(false);
        if (product) this.product.set(new ProductModel(product));
      },
      error: () => this.isLoading.set(false),
    });
  }
}
