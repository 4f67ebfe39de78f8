import { Component, input } from '@angular/core';
import { type MerchantRecord } from '../../platform/records/merchant_model';

/** The one for light grounds. */
export function logoOf(merchant: MerchantRecord | undefined): string | undefined {
  return merchant?.assets?.campaign_logo_on_light_background;
}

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
      /* The same before the picture is there: what stands below must not move under a finger. */
      width: 180px;
      height: 64px;
      object-fit: contain;
    }
  `,
})
export class MerchantLogo {
  readonly logo = input.required<string>();
}
