import { Injectable } from '@angular/core';
import { type MerchantRecord } from '../../../web_platform/records/merchant_model';

@Injectable({ providedIn: 'root' })
export class MerchantLogoService {
  getMerchantLogo(merchant: MerchantRecord | null | undefined): string | undefined {
    return merchant?.assets?.campaign_logo_on_light_background;
  }
}
