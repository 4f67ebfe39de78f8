import { Component, input } from '@angular/core';
import { openableAddress } from '../../../common/openable_address';
import { MerchantColors } from '../../../common/ui/theme/merchant_colors';

/** Stands where a product was looked for in vain. The host decides where its button leads. */
@Component({
  selector: 'ov-product-not-found',
  hostDirectives: [MerchantColors],
  template: `
    <h1 class="ov-not-found-title">404 - Product not found</h1>
    <p class="ov-not-found-text">We can't seem to find the product you're looking for.</p>
    <a class="ov-not-found-button ov-primary-alt-background" [attr.href]="address()" (click)="$event.preventDefault()">Shop All</a>
  `,
  styleUrls: ['../look.css', './product_not_found.css'],
})
export class ProductNotFoundComponent {
  readonly storeUrl = input<string | null>();
  protected readonly address = () => openableAddress(this.storeUrl()) ?? '';
}
