import { inject, Injectable } from '@angular/core';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { type Unit } from '../../../platform/records/product_records';

/** Stands in where nothing says in what a product is counted. */
export const DEFAULT_UNIT: Unit = {
  unit_name: 'Item',
  plural_unit_name: 'Items',
  base_unit_name: 'Item',
  plural_base_unit_name: 'Items',
  num_of_base_units: 1,
  quantity: 1,
};

@Injectable({ providedIn: 'root' })
export class PriceRulesHelper {
  private readonly configManager = inject(ElementsConfigManager);
  readonly defaultUnit = DEFAULT_UNIT;

  get portfolioMode(): boolean {
    return !!this.configManager.portfolioMode;
  }

  /** A business starts from nothing, a shopper from one bottle. */
  get defaultQuantity(): number {
    return this.portfolioMode ? 0 : 1;
  }
}
