import { Component, computed, input } from '@angular/core';
import { SafeHtmlPipe } from '../../../common/markup/safe_html_pipe';
import { type ProductModel } from '../../../common/products/product_model';
import { followedProduct } from '../followed_product';
import { readingStop } from '../item/card';

const MOST = 3;

/** The merchant's small badges; one fewer where the text badge needs room. */
@Component({
  selector: 'ov-product-item-badges',
  imports: [SafeHtmlPipe],
  template: `
    @for (badge of badges(); track $index) {
      <span class="ov-mini-badge" [attr.tabindex]="tabStop" [innerHTML]="badge.mini_badge_html | safeHtml: 'badge'"></span>
    }
  `,
  styleUrl: './badge_room.css',
  styles: `
    :host {
      display: grid;
      justify-items: start;
      gap: 4px;
    }
    .ov-mini-badge {
      pointer-events: auto;
    }
    .ov-mini-badge:empty {
      display: none;
    }
  `,
})
export class ProductItemBadgesComponent {
  protected readonly tabStop = readingStop();
  readonly product = input<ProductModel>();
  private readonly model = followedProduct(this.product);
  protected readonly badges = computed(() => this.model()?.productBadges?.slice(0, this.model()?.badge ? MOST - 1 : MOST));
}
