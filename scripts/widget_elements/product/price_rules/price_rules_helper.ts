import { inject, Injectable } from '@angular/core';
import { ElementsConfigManager } from '../../../../web_platform/configuration/elements_config_manager';
import { type Unit } from '../../../../web_platform/records/product_records';
import { type CartModel } from '../../../common/products/cart_model';
import { type ProductModel } from '../../../common/products/product_model';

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

  /** How many cases, packs or bottles of the product's option the cart holds, other units not counted. */
  getUnitCartQuantity(cart: CartModel | undefined, product: ProductModel, unit: Unit, fallback = this.defaultQuantity): number {
    const summary = (product.option && cart?.stockUnitsSummaryByOption(product.option)) ?? [];
    return summary.find(entry => entry.unit === unit.unit_name || entry.unit === unit.plural_unit_name)?.count ?? fallback;
  }
}
