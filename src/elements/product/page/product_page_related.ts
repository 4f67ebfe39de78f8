import { Component, inject, input, signal } from '@angular/core';
import { loaded } from '../../../common/loading/loaded';
import { type ProductModel } from '../../../common/products/product_model';
import { type ContainerRecord } from '../../catalog/containers/container_records';
import { products } from '../../../platform/client/calls/product_calls';
import { ContainerComponent } from '../../catalog/containers/container';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { ObserveVisibilityDirective } from '../../../common/ui/observe_visibility';
import { PRODUCT_PLACE } from './product_place';

/** What the merchant shows beside this product, once the shopper has come to the end of the page. */
@Component({
  selector: 'ov-product-page-related',
  imports: [ContainerComponent, ObserveVisibilityDirective],
  template: `
    <div class="ov-page-end" observeVisibility [debounceTime]="300" (visible)="hasBeenSeen.set(true)"></div>
    @if (hasBeenSeen() && (related.value() || related.state() === 'loading')) {
      <div class="ov-related" data-hook="product-browse-categories">
        <hr class="ov-related-rule" />
        @if (related.value(); as container) {
          @defer (on immediate) {
            <ov-container [container]="container" />
          }
        } @else {
          <span class="ov-related-spinner" role="progressbar" aria-label="Loading"></span>
        }
      </div>
    }
  `,
  styles: `
    .ov-page-end {
      height: 1px;
    }
    .ov-related {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: 24px;
    }
    .ov-related-rule {
      width: 100%;
      height: 0;
      margin: 0;
      border: 0;
      border-block-start: 1px solid var(--ov-line);
    }
    .ov-related-spinner {
      justify-self: center;
      box-sizing: border-box;
      width: 40px;
      height: 40px;
      border: 4px solid var(--ov-line);
      border-block-start-color: var(--ov-action);
      border-radius: 50%;
      animation: ov-turn 1s linear infinite;
    }
    @keyframes ov-turn {
      to {
        rotate: 1turn;
      }
    }
  `,
})
export class ProductPageRelatedComponent {
  private readonly api = inject(SarvikApiService);

  private readonly place = inject(PRODUCT_PLACE, { optional: true });

  readonly product = input.required<ProductModel>();
  protected readonly hasBeenSeen = signal(false);

  /** Asked for at once, so that it is there when the shopper arrives. */
  protected readonly related = loaded({
    for: () => {
      const { id, option, merchants } = this.product();
      return { id, merchantId: option?.merchant_id ?? merchants?.[0]?.merchant_id, optionId: option?.option_id };
    },
    ask: ({ id, merchantId, optionId }) =>
      products(this.api).getContainer<ContainerRecord>(id, merchantId, {
        show_related_products: this.place?.showRelatedProducts() ?? true,
        render_merchant_defined_section: true,
        option_id: optionId,
      }),
  });
}
