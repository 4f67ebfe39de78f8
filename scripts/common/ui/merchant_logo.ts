import { Component, input } from '@angular/core';

@Component({
  selector: 'ov-merchant-logo',
  template: ` <span class="merchant-logo-white-wrapper"><img class="merchant-logo-white-img" [src]="logo()" alt="Merchant logo" /></span> `,
  styles: `
    .merchant-logo-white-wrapper {
      display: inline-block;
      padding: 8px;
      border-radius: 12px;
      background: #fff;
    }
    .merchant-logo-white-img {
      display: block;
      max-width: 180px;
      max-height: 96px;
    }
  `,
})
export class MerchantLogo {
  readonly logo = input.required<string>();
}
