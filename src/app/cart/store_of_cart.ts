import { computed, effect, inject, Injectable } from '@angular/core';
import { type CartOfferType } from '../../platform/cart/cart_records';
import { loaded } from '../../common/loading/loaded';
import { MerchantService } from '../../common/merchants/merchant_service';
import { StorageService } from '../../common/services/storage_service';
import { AppShell, LAST_OFFER_TYPE } from '../shell/app_shell';

const OFFER_TYPES: readonly unknown[] = ['pick_up', 'delivery', 'shipping'] satisfies CartOfferType[];

/** The cart's store, from which the shopper on a merchant's page buys, in the way that he chose last time. */
@Injectable({ providedIn: 'root' })
export class StoreOfCart {
  private readonly shell = inject(AppShell);
  private readonly storage = inject(StorageService);
  private readonly merchants = inject(MerchantService);

  private readonly merchantId = computed(() => {
    const merchantId = this.shell.merchantId();
    return merchantId == null ? undefined : String(merchantId);
  });
  readonly store = loaded({ for: () => this.merchantId(), ask: id => this.merchants.getMerchant(id), keepsEarlier: true });

  constructor() {
    void this.takeLastOfferType();
    effect(() => {
      const store = this.store.value();
      if (store) this.shell.merchant.set(store);
    });
  }

  private async takeLastOfferType(): Promise<void> {
    this.chooseOfferType(await this.storage.fetch(LAST_OFFER_TYPE));
  }

  /** Whether the store offers it is found out where the order is paid. */
  chooseOfferType(offerType: unknown): void {
    if (OFFER_TYPES.includes(offerType)) this.shell.setOfferType(offerType as CartOfferType);
  }
}
