import { inject, Injectable } from '@angular/core';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { type EntityReference } from '../../../platform/configuration/global_config';
import { CustomerManager } from '../../../common/customer/customer_manager';

/** Whose users a business user sees: those of the own store, or for a sales rep those of the distributor. */
@Injectable({ providedIn: 'root' })
export class OwnBusiness {
  private readonly configManager = inject(ElementsConfigManager);
  private readonly customers = inject(CustomerManager);

  /** Undefined for a user who belongs to no store. */
  entity(): EntityReference | undefined {
    if (this.configManager.currentEntityUserType.isDistributorUser) return this.configManager.actualEntity;
    const id = this.customers.customer.merchant?.id;
    return id == null ? undefined : { id, type: 'merchant' };
  }
}
