import { type PriceRow } from '../choose/order_choices';

/** What the order is cheaper by, as one entry of the bill. */
export interface DiscountsDescriptor {
  readonly title: 'Discounts';
  readonly discounts: readonly PriceRow[];
  /** The row "Total Savings", if the server sent one. */
  readonly total: Partial<PriceRow>;
}

export type BillEntry = PriceRow | DiscountsDescriptor;

/** Gathers the discounts in one entry, which stands before the first other row that follows them. */
export function buildDescriptors(rows: readonly PriceRow[] | null | undefined): BillEntry[] {
  const discounts = (rows ?? []).filter(isDiscount);
  const total = discounts.find(({ title }) => title === 'Total Savings') ?? {};
  const others = discounts.filter(row => row !== total && !discounts.slice(0, discounts.indexOf(row)).some(({ title }) => title === row.title));
  const group: DiscountsDescriptor = { title: 'Discounts', discounts: others, total };

  const first = (rows ?? []).findIndex(row => others.includes(row));
  const place = (rows ?? []).findIndex((row, index) => first >= 0 && index > first && !isDiscount(row));
  return (rows ?? []).flatMap((row, index) => [...(index === place ? [group] : []), ...(isDiscount(row) ? [] : [row])]);
}

function isDiscount({ key = '' }: PriceRow): boolean {
  return /(_discount_amount|_credit_used)$/.test(key);
}
