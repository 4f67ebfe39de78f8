import { type PriceRow } from '../../common/ordering/choose/order_choices';
import { totalIn } from '../../common/ordering/price/price_rows';

export interface PaymentAmounts {
  subtotal: string;
  tax: string;
  total: string;
}

/**
 * What the payment sheet shows. Its lines have to add up, so "Subtotal" is the total without tax: fees and
 * discounts are in it. Undefined while there is no total to pay.
 */
export function readAmounts(rows: readonly PriceRow[]): PaymentAmounts | undefined {
  const total = totalIn(rows);
  if (!total || total < 0) return undefined;
  const tax = rows.filter(isTax).reduce((sum, row) => sum + (totalIn([row]) ?? 0), 0);
  return { subtotal: decimal(total - tax), tax: decimal(tax), total: decimal(total) };
}

function isTax({ key, title }: PriceRow): boolean {
  return key ? /(^|_)tax(es)?(_|$)/.test(key) : /\btax(es)?\b/i.test(title);
}

function decimal(amount: number): string {
  return (amount / 100).toFixed(2);
}
