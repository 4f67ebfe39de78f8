import { computed, effect, inject, Injectable, untracked } from '@angular/core';
import { type CartOfferType } from '../../web_platform/cart/cart_records';
import { type MerchantModel } from '../../web_platform/records/merchant_model';
import { loaded } from '../../scripts/common/loading/loaded';
import { offerTypesOf } from '../../scripts/common/merchants/business';
import { MerchantService } from '../../scripts/common/merchants/merchant_service';
import { StorageService } from '../../scripts/common/services/storage_service';
import { AppShell } from '../shell/app_shell';

const OFFER_TYPES: readonly unknown[] = ['pick_up', 'delivery', 'shipping'] satisfies CartOfferType[];

/** On a merchant's page the shopper buys from whichever store the cart belongs to, in the way that he chose last time. */
@Injectable({ providedIn: 'root' })
export class StoreOfCart {
  private readonly shell = inject(AppShell);
  private readonly storage = inject(StorageService);
  private readonly merchants = inject(MerchantService);

  private readonly merchantId = computed(() => {
    const { merchantId } = this.shell.order;
    return merchantId == null ? undefined : String(merchantId);
  });
  readonly store = loaded({ for: () => this.merchantId(), ask: id => this.merchants.getMerchant(id), keepsEarlier: true });

  constructor() {
    void this.takeLastOfferType();
    effect(() => {
      const store = this.store.value();
      if (store) untracked(() => this.install(store));
    });
  }

  private async takeLastOfferType(): Promise<void> {
    this.chooseOfferType(await this.storage.fetch('lastPurchaseOfferType'));
  }

  chooseOfferType(offerType: unknown): void {
    if (!OFFER_TYPES.includes(offerType)) return;
    this.shell.setOfferType(offerType as CartOfferType);
    this.fitOfferType();
  }

  private install(store: MerchantModel): void {
    this.shell.merchant.set(store);
    this.fitOfferType();
  }

  /** Not every store delivers. */
  private fitOfferType(): void {
    const store = this.shell.merchant();
    if (!store) return;
    const offered = offerTypesOf(store);
    if (!offered.includes(this.shell.order.offer_type)) this.shell.setOfferType(offered[0] ?? 'pick_up');
  }
}
