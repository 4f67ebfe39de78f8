import { ShopReports } from '../../platform/analytics/analytics_dispatcher';
import { type ReportedProduct } from '../../platform/analytics/analytics_records';
import { notes } from '../../platform/client/page_storage';
import { type Id } from '../../platform/records/product_records';
import { type PlacedOnce } from './look_for/order_trail';
import { type PlacedAnswer } from './look_for/placed_products';

/** What trackers hear of an order, once it is placed. The order's note holds it: another page may be the first to learn that. */
export type ReportedSale =
  | { readonly of: 'products'; readonly merchantId: Id | null | undefined; readonly lines: readonly ReportedProduct[] }
  | { readonly of: 'membership'; readonly plan: string }
  | { readonly of: 'event_ticket' | 'gift_card' };

/** `total` is what the shopper has agreed to, in cents. */
export function reportSale(sale: ReportedSale, total: number, { id, answer }: PlacedOnce): void {
  const analytics = new ShopReports();
  const total_amount = total / 100;
  switch (sale.of) {
    case 'products':
      return analytics.purchase(
        { merchantId: sale.merchantId, getProductsList: () => [...sale.lines] },
        { total_amount, ...(answer as Partial<PlacedAnswer> | undefined)?.order, id },
      );
    case 'membership':
      return analytics.subscriptionSuccess({ id, plan_name: sale.plan, total_amount });
    case 'event_ticket':
      return analytics.eventPurchase({ id }, total_amount);
    case 'gift_card':
      return analytics.giftCardPurchase({ id }, total_amount);
    default:
      return sale satisfies never;
  }
}

/** A product as trackers know it, without all that its record holds. */
export function soldLine({ id, name, quantity, option }: Partial<ReportedProduct>): ReportedProduct {
  return { id, name, quantity, option: { price: option?.price } };
}

/** Whoever comes back later begins anew. */
const BREAK_MS = 30 * 60_000;
const checkoutKey = (kind: string) => `ov_begunCheckout ${kind}`;

/** A checkout begins once, however often the order changes, the page is loaded anew or the shopper looks around the shop, in however many tabs. */
export function reportCheckout(kind: string, report: () => void): void {
  const lastSeen = Number(notes.read(checkoutKey(kind)) ?? 0);
  notes.keep(checkoutKey(kind), String(Date.now()));
  if (Date.now() - lastSeen > BREAK_MS) report();
}

export function endCheckout(kind: string): void {
  notes.remove(checkoutKey(kind));
}
