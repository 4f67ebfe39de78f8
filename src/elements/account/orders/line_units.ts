import { type ProductModel } from '../../../common/products/product_model';
import { type Unit } from '../../../platform/records/product_records';

export interface UnitAmount {
  /** The number of whole units. */
  count: number;
  unitName: string;
  /** The price of one such unit. */
  price: number;
  total: number;
}

/** Bottles of a line, counted and priced in the largest unit that holds them without a rest. */
export function inUnits(product: ProductModel, quantity: number): UnitAmount {
  const price = Number(product.price);
  const unit = product.findRelevantUom(quantity) ?? product.stockUnit;
  const size = unit?.num_of_base_units || 1;
  const total = price * quantity;
  if (quantity % size) return { count: quantity, unitName: unit?.base_unit_name ?? '', price, total };
  return { count: quantity / size, unitName: pluralName(unit), price: price * size, total };
}

export interface StatusAmount extends UnitAmount {
  /** "confirmed", "backorder", "rejected", "added" or "modified". */
  status: string;
}

/** What became of a line, part by part. */
export function statusesOf(product: ProductModel): StatusAmount[] {
  return Object.entries(product.ordering_statuses_hash ?? {}).map(([key, quantity]) => ({
    status: key.replace('_quantity', ''),
    ...inUnits(product, quantity),
  }));
}

/** Paid for each single bottle. */
export function extrasOf({ paidExtras = [], quantity }: ProductModel) {
  return paidExtras.map(({ title, fee }) => ({ title, fee, total: Number(fee ?? 0) * Number(quantity) }));
}

function pluralName(unit: Unit | undefined): string {
  return unit?.plural_unit_name ?? '';
}
