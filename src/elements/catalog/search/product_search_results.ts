import { NgTemplateOutlet } from '@angular/common';
import { booleanAttribute, Component, computed, input, type TemplateRef } from '@angular/core';
import { type ProductRecord } from '../../../platform/records/product_records';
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
  imports: [BrandSection, NgTemplateOutlet, ProductItemComponent, ProductItemRowComponent, SliderWrapperComponent],
  template: `
    <!-- sketch_shelves.ts and sketch_store_front.ts draw the same before this code is there. -->
    @if (brand(); as brand) {
      @defer (on immediate) {
        <ov-brand-section [brand]="brand" />
      }
    }
    <div class="ov-results-grid" [class.ov-is-list]="isList()">
      @for (entry of entries(); track $index) {
        @if (entry.type === 'promoBanner') {
          <div class="ov-results-banner">
            @if (bannerSlot(); as template) {
              <ng-container [ngTemplateOutlet]="template" [ngTemplateOutletContext]="{ $implicit: entry.slot }" />
            } @else {
              <ov-slider-wrapper [banners]="entry.banners" />
            }
          </div>
        } @else if (isList()) {
          <ov-product-item-row [product]="entry.product" [useReleaseFromStorageView]="useReleaseFromStorageView()" [showProperties]="showProperties()" />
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
  /** A row tells what the product is made of, in place of its sizes. */
  readonly showProperties = input(false, { transform: booleanAttribute });
  readonly productsBetweenBanners = input<number>();
  /** Draws the banners in place of the shop page's slider; is given the number of the place, from 0. */
  readonly bannerSlot = input<TemplateRef<{ $implicit: number }> | null>();

  protected readonly isList = computed(() => this.displayType() === 'list');
  protected readonly entries = computed(() => gridEntries(this.products(), this.promoBanners() ?? [], this.productsBetweenBanners()));
}
