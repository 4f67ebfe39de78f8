import { Component, computed, input } from '@angular/core';
import { SafeHtmlPipe } from '../../../common/markup/safe_html_pipe';
import { type ProductOption } from '../../../platform/records/product_records';
import { fromJson } from '../../../common/ui/from_json';

const MOST = 3;

/** The merchant's full badges of one option. */
@Component({
  selector: 'ov-product-badges',
  imports: [SafeHtmlPipe],
  template: `
    @for (badge of badges(); track $index) {
      <div class="product-badge" tabindex="0" [innerHTML]="badge.badge_html | safeHtml: 'badge'"></div>
    }
  `,
  styleUrl: '../marks/badge_room.css',
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 8px;
    }
    :host:empty {
      display: none;
    }
    .product-badge {
      pointer-events: auto;
    }
  `,
})
export class ProductBadgesComponent {
  readonly productOption = input(undefined, { transform: fromJson<ProductOption> });
  protected readonly badges = computed(() => this.productOption()?.product_badges?.slice(0, MOST));
}
