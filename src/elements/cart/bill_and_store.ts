import { inject, Injectable } from '@angular/core';
import { ElementsConfigManager } from '../../platform/configuration/elements_config_manager';
import { CustomerApi } from '../../common/customer/customer_api';
import { CustomerManager } from '../../common/customer/customer_manager';
import { type CustomerModel } from '../../common/customer/customer_model';

interface LinkMetadata {
  allow_bill_and_store_release?: boolean;
  allow_bill_and_store_store?: boolean;
}

/** What a business buyer may do with goods that the supplier keeps for the store. Each getter reads the configuration anew. */
@Injectable({ providedIn: 'root' })
export class BillAndStoreService {
  private readonly api = inject(CustomerApi);
  private readonly configManager = inject(ElementsConfigManager);

  constructor() {
    inject(CustomerManager).onChange(customer => this.customerChanged(customer), true);
  }

  get linkMetaData(): LinkMetadata | undefined {
    return (this.configManager.supplyLinkData as { entity_metadata?: LinkMetadata } | undefined)?.entity_metadata;
  }

  /** Spelled so by its readers. */
  get allowReleaseFromStroage(): boolean {
    return Boolean(this.linkMetaData?.allow_bill_and_store_release);
  }

  get allowPutInStorage(): boolean {
    return Boolean(this.linkMetaData?.allow_bill_and_store_store);
  }

  get hasBillAndStorePermissions(): boolean {
    return Boolean(this.linkMetaData);
  }

  customerChanged({ merchant }: CustomerModel): void {
    const { actualEntity } = this.configManager;
    if (!merchant || !actualEntity) return;
    // Shoppers have no such link, and without an answer what was known stays.
    this.api.Customer.getMerchantMetadata?.(actualEntity, merchant.id).subscribe(metadata => (this.configManager.supplyLinkData = { ...metadata }));
  }
}
