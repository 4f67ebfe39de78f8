import { booleanAttribute, Component, computed, input } from '@angular/core';
import { type ProductRecord } from '../../../../web_platform/records/product_records';
import { type PromoBanner } from '../containers/slider/promo_banner';
import { SliderWrapperComponent } from '../containers/slider/slider_wrapper';
import { ProductItemComponent } from '../../product/item/product_item';
import { ProductItemRowComponent } from '../../product/row/product_item_row';
import { BrandSection } from './brand_section';
import { gridEntries, type Brand } from './result_page';
import { type ViewType } from './view_type';

/** The products of one page, with the merchant's banners between them. */
@Component({
  selector: 'ov-product-search-results',
  imports: [BrandSection, ProductItemComponent, ProductItemRowComponent, SliderWrapperComponent],
  template: `
    @if (brand(); as brand) {
      @defer (on immediate) {
        <ov-brand-section [brand]="brand" />
      }
    }
    <div class="ov-results-grid" [class.ov-is-list]="isList()">
      @for (entry of entries(); track $index) {
        @if (entry.type === 'promoBanner') {
          <ov-slider-wrapper class="ov-results-banner" [banners]="entry.banners" />
        } @else if (isList()) {
          <ov-product-item-row [product]="entry.product" [useReleaseFromStorageView]="useReleaseFromStorageView()" />
        } @else {
          <ov-product-item [product]="entry.product" />
        }
      }
    </div>
  `,
  styleUrl: './product_search_results.css',
})
export class ProductSearchResultsComponent {
  readonly products = input.required<readonly ProductRecord[]>();
  readonly brand = input<Brand | null>();
  readonly promoBanners = input<PromoBanner[] | null>();
  readonly displayType = input<ViewType>('tiles');
  readonly useReleaseFromStorageView = input(false, { transform: booleanAttribute });

  protected readonly isList = computed(() => this.displayType() === 'list');
  protected readonly entries = computed(() => gridEntries(this.products(), this.promoBanners() ?? []));
}
