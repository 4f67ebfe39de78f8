import { computed, effect, inject, Injectable, untracked } from '@angular/core';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { type MerchantRecord } from '../../../platform/records/merchant_model';
import { Refusal } from '../../../common/api/refusal';
import { loaded } from '../../../common/loading/loaded';
import { CustomerApi } from '../../../common/customer/customer_api';
import { CustomerManager } from '../../../common/customer/customer_manager';
import { followedCustomer } from '../../../common/customer/followed_customer';

const FIELDS = ['address', 'license_number', 'license_expiration_date', 'entity_metadata', 'dba_name'];

/** What a distributor knows about a store that buys there. */
export interface MerchantMetadata extends MerchantRecord {
  license_number?: string;
  license_expiration_date?: string;
  dba_name?: string;
  entity_metadata?: {
    external_account_name?: string;
    external_account_id?: string;
    delivery_days?: string | string[];
    next_delivery_date_before_eod?: string;
    next_delivery_date_after_eod?: string;
    price_group?: string;
    payment_terms?: string;
    credit_limit?: string | number;
    allow_to_register_users?: boolean;
    allowed_payment_method_types?: string[];
  };
}

/** The distributor's record of the signed-in user's store, asked for once for all screens that show some of it. */
@Injectable({ providedIn: 'root' })
export class MerchantMetadataStore {
  private readonly configManager = inject(ElementsConfigManager);
  private readonly customers = inject(CustomerManager);
  private readonly customerApi = inject(CustomerApi);

  readonly metadata = loaded({
    for: () => {
      const { actualEntity, portfolioMode } = this.configManager;
      const merchantId = this.customers.customer.merchant?.id;
      return portfolioMode && actualEntity && merchantId != null ? { type: actualEntity.type, id: actualEntity.id, merchantId } : undefined;
    },
    ask: async ({ merchantId, ...entity }) => (await this.customerApi.Customer.getMerchantMetadata!(entity, merchantId, FIELDS)) as MerchantMetadata,
  });

  /** Whether the user has yet to prove that his store is the distributor's customer. */
  readonly mustVerifyStore = computed(() => {
    const { portfolioMode, actualEntity, currentEntityUserType } = this.configManager;
    const { isLoggedIn, merchant } = this.customers.customer;
    if (!portfolioMode || !actualEntity || !isLoggedIn || currentEntityUserType.isDistributorUser) return false;
    const failure = this.metadata.error();
    return merchant?.id == null || (failure !== undefined && new Refusal(failure).isFinal);
  });

  constructor() {
    const customer = followedCustomer();
    effect(() => {
      // His store may have been linked since he was read last.
      customer();
      if (untracked(this.mustVerifyStore)) this.metadata.reload();
    });
  }
}
