import { Injectable } from '@angular/core';

interface MerchantWithLogo {
  assets?: { campaign_logo_on_light_background?: string } | null;
}

@Injectable({ providedIn: 'root' })
export class MerchantLogoService {
  getMerchantLogo(merchant: MerchantWithLogo | null | undefined): string | undefined {
    return merchant?.assets?.campaign_logo_on_light_background;
  }
}
