import { type PriceRow, type TotalsAnswer } from '../choose/order_choices';

export function priceRows(answer: TotalsAnswer | null | undefined): readonly PriceRow[] {
  return answer?.price_descriptors ?? answer?.payment_details?.price_descriptors ?? [];
}

/** What is to be paid, in cents; undefined when the bill doesn't say it. Rows that a browser made have no keys and end with it. */
export function totalIn(bill: readonly object[]): number | undefined {
  const rows = bill as readonly Partial<PriceRow>[];
  const { value } = rows.find(({ key }) => key === 'total_amount') ?? rows.at(-1) ?? {};
  const text = String(value ?? '');
  const amount = /\d/.test(text) ? Number(text.replace(/[^\d.-]/g, '')) : NaN;
  return Number.isFinite(amount) ? Math.round(amount * 100) : undefined;
}
