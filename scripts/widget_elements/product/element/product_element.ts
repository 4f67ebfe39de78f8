import { Component, inject, input, signal } from '@angular/core';
import { SarvikApiService } from '../../core/api/sarvik_api_service';
import { ProductModel } from '../../core/products/product_model';
import { WidgetReadyComponent } from '../../core/registration/widget_ready_component';
import { ProductItemComponent } from '../item/product_item';

/**
 * A product by its id, wherever a merchant's page wants to sell it.
 *
 * The card is drawn before the product is there, empty and unseen: the browser would otherwise wait idly for the answer
 * and only then begin with what takes it longest.
 */
@Component({
  selector: 'ov-product',
  imports: [ProductItemComponent],
  template: `
    @if (product(); as product) {
      <a class="ov-product-link" tabindex="-1" [class.ov-is-loading]="isLoading()" [inert]="isLoading()" [attr.href]="product.url">
        <ov-product-item [product]="product" />
      </a>
    }
  `,
  styleUrls: ['../look.css', './product_element.css'],
})
export class ProductElementComponent extends WidgetReadyComponent {
  private readonly sarvik = inject(SarvikApiService);

  readonly productId = input<string | number | null>();
  readonly merchantId = input<string | number | null>();
  protected readonly isLoading = signal(true);
  protected readonly product = signal<ProductModel | undefined>(new ProductModel({}));

  override ovWidgetReady(): void {
    const [productId, merchantId] = [this.productId(), this.merchantId()];
    if (!productId || !merchantId) return this.product.set(undefined);
    this.sarvik.search([merchantId], [productId], true).subscribe({
      next: ({ products: [product] }) => {
        this.isLoading.set(false);
        this.product.set(product && new ProductModel(product));
      },
      error: () => this.product.set(undefined),
    });
  }
}
