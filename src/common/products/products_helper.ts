import { ProductModel } from './product_model';
import type { OrderLine, ProductRecord, Unit } from '../../platform/records/product_records';

export interface UnitCount {
  unit: string;
  count: number;
}

export const ProductsHelper = {
  fromSpos(lines: OrderLine[]): ProductModel[] {
    return lines.map(line => ProductModel.fromSpo(line));
  },

  prepareDataFromSpos(lines: OrderLine[]): ProductRecord[] {
    return lines.map(line => ProductModel.prepareDataFromSpo(line));
  },

  /** How many cases, packs and bottles the products make up together; each unit in the plural. */
  stockUnitsSummary(products: ProductModel[]): UnitCount[] {
    return countUnits(products)
      .filter(({ unit }) => unit?.plural_unit_name)
      .map(({ unit, count }) => ({ unit: unit!.plural_unit_name!, count }));
  },
};

/** The products' quantities, each in its largest fitting unit, added up by unit in the order of first appearance. */
export function countUnits(products: ProductModel[]): { unit: Unit | undefined; count: number }[] {
  const counts = new Map<string | undefined, { unit: Unit | undefined; count: number }>();
  for (const product of products) {
    const unit = product.finalUnitForQty;
    const count = product.quantityInUom(unit, product.quantity) || 1;
    const name = unit?.plural_unit_name ?? unit?.unit_name;
    const sum = counts.get(name);
    if (sum) sum.count += count;
    else counts.set(name, { unit, count });
  }
  return [...counts.values()];
}
