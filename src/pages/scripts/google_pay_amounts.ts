/** A row of the order's totals as the checkout shows it: "Tax Amount", "$3.30". */
export interface PriceRow {
  title?: string;
  value?: string;
  /** The server's name of the amount; rows that a browser made have none. */
  key?: string;
}

export interface PaymentAmounts {
  subtotal: string;
  tax: string;
  total: string;
}

/**
 * What the payment sheet shows. Its lines have to add up, so "Subtotal" is the total without tax: fees and
 * discounts are in it. Undefined while there is no total to pay.
 */
export function readAmounts(rows: PriceRow[]): PaymentAmounts | undefined {
  // The total is always the last row.
  const total = cents(rows.find(({ key }) => key === 'total_amount') ?? rows.at(-1));
  if (!total || total < 0) return undefined;
  const tax = rows.filter(isTax).reduce((sum, row) => sum + (cents(row) ?? 0), 0);
  return { subtotal: decimal(total - tax), tax: decimal(tax), total: decimal(total) };
}

function isTax({ key, title }: PriceRow): boolean {
  return key ? /(^|_)tax(es)?(_|$)/.test(key) : /\btax(es)?\b/i.test(title ?? '');
}

function cents(row: PriceRow | undefined): number | undefined {
  const amount = Number.parseFloat(String(row?.value ?? '').replace(/[^\d.-]/g, ''));
  return Number.isNaN(amount) ? undefined : Math.round(amount * 100);
}

function decimal(amount: number): string {
  return (amount / 100).toFixed(2);
}
