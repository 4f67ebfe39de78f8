import { Component, computed, input } from '@angular/core';
import { SafeHtmlPipe } from '../../../common/markup/safe_html_pipe';
import { type ProductModel } from '../../../common/products/product_model';
import { followedProduct } from '../followed_product';
import { readingStop } from '../item/card';
import { TooltipDirective } from '../../../common/ui/tooltip/tooltip';
import { BadgeLabelPipe } from './badge_texts';

const MOST = 3;

/** One icon for each group of badges that the product is in. */
@Component({
  selector: 'ov-product-item-badge-icons',
  imports: [BadgeLabelPipe, SafeHtmlPipe, TooltipDirective],
  template: `
    @for (icon of icons(); track $index) {
      <span
        [attr.tabindex]="tabStop"
        [attr.aria-label]="(icon.group_label || icon.group_name) + ' group item'"
        [ovTooltip]="icon | badgeLabel"
        [innerHTML]="icon.mini_badge_html | safeHtml"
      ></span>
    }
  `,
  styleUrl: './badge_room.css',
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: end;
      gap: 10px;
    }
    :host(.ov-is-row) {
      flex-direction: row;
      max-height: 48px;
    }
  `,
  host: { '[class.ov-is-row]': 'direction() === "horizontal"' },
})
export class ProductItemBadgeIconsComponent {
  protected readonly tabStop = readingStop();
  readonly product = input<ProductModel>();
  // inside, `style` would be the element's own
  readonly direction = input<string | null | undefined>('vertical', { alias: 'style' });

  private readonly model = followedProduct(this.product);
  protected readonly icons = computed(() => this.model()?.productBadgeIcons.slice(0, MOST));
}
