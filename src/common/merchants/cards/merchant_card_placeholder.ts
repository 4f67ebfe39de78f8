import { Component } from '@angular/core';

/** The outline of a store's card while stores are being loaded. */
@Component({
  selector: 'ov-merchant-card-placeholder',
  template: `
    <div class="merchant-draggable-element">
      <span class="ov-wide"></span>
      <span></span>
      <span></span>
      <span class="ov-short"></span>
    </div>
  `,
  styleUrls: ['./card.css', './merchant_card_placeholder.css'],
  host: { role: 'img', 'aria-label': 'Loading' },
})
export class MerchantCardPlaceholder {}
