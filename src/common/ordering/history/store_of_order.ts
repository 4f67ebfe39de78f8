import { computed, inject, type Signal } from '@angular/core';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { type MerchantRecord } from '../../../platform/records/merchant_model';
import { sameId } from '../../../platform/records/same_id';
import { loaded } from '../../loading/loaded';
import { MerchantService } from '../../merchants/merchant_service';
import { type OrderRecord } from './order_records';
import { storeOfOrder } from './site_orders';

/**
 * Who has sold an order, where that may be another one than the site's own store: also a store that the site doesn't list, to which
 * a map has led the shopper. Needs an injection context.
 */
export function storeThatSold(order: () => OrderRecord | undefined): { store: Signal<MerchantRecord | undefined>; isLoading: Signal<boolean> } {
  const config = inject(ElementsConfigManager);
  const merchants = inject(MerchantService);
  const unlisted = loaded({
    for: () => {
      const { currentMerchant, merchants: listed = [], portfolioMode } = config;
      const storeId = order()?.single_product_orders[0]?.option?.merchant_id;
      const isListed = portfolioMode || [currentMerchant, ...listed].some(store => sameId(store?.id, storeId));
      return isListed ? undefined : (storeId ?? undefined);
    },
    ask: id => merchants.getMerchant(id),
  });
  return {
    store: computed(() => unlisted.value() ?? storeOfOrder(order(), config)),
    isLoading: computed(() => unlisted.state() === 'loading'),
  };
}
