import { Component, computed, input } from '@angular/core';
import { type KeywordResult } from './search_preview';
import { VisibleName } from '../../../common/ui/visible_name';

@Component({
  selector: 'ov-search-box-brand-result',
  imports: [VisibleName],
  template: `
    @let name = result().name;
    <a class="ov-found search-result search-result-type-brand" tabindex="0" [attr.href]="result().url" [attr.aria-label]="'Search for ' + name + ' brand'">
      <span ovVisibleName keepsLabel>
        @if (brand()?.logo_image_url; as logo) {
          <img class="ov-found-logo" alt="Brand logo" [src]="logo" />
        }
        <span class="ov-found-texts">
          <span class="ov-found-note">Brand</span>
          <span class="ov-found-name">{{ name }}</span>
          @if (description(); as description) {
            <span class="ov-found-description">{{ description }}</span>
          }
          @if (brand()?.number_of_products_for_merchant; as count) {
            <b [attr.aria-label]="name + ' has ' + count + ' products'">{{ count }} products</b>
          }
        </span></span
      ></a
    >
  `,
  styleUrl: './row.css',
})
export class SearchBoxBrandResultComponent {
  readonly result = input.required<KeywordResult>();
  protected readonly brand = computed(() => this.result().params.brand);
  /** Written as markup; two lines of it need none, and no sanitiser. */
  protected readonly description = computed(() => new DOMParser().parseFromString(this.brand()?.description ?? '', 'text/html').body.textContent);
}
