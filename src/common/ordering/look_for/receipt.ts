/**
 * What thanks for an order tell, whatever the page shows by then:
 *
 * 1. A till's `offer()` names the receipt, in the words that the shopper has on the screen. It becomes part of the slip.
 * 2. `buy()` and `findEarlierOrder()` answer it with the order, `placed.receipt`: also after a slow bank and a reload.
 * 3. Of an order that another tab has placed there is none. Thanks read such an order back from the store, or give its number alone.
 *
 * It names the people who get gifts, so the browser keeps it for this tab only. Nothing stands in it that could pay.
 */
import { RECEIPTS, tabNotes } from '../../../platform/client/page_storage';
import { type PriceRow } from '../choose/order_choices';
import { type OrderTrail, type PlacedOnce } from './order_trail';
import { SentOrderNote } from './sent_order_note';

export interface Receipt {
  /** What is bought, where it isn't read back from the store. */
  readonly lines?: readonly string[];
  readonly bill?: readonly PriceRow[];
  /** What pays, such as "Visa - **** 1881". */
  readonly payment?: string;
  /** Who gets it, if not the buyer. */
  readonly recipient?: string;
  /** When it is wanted. */
  readonly time?: string;
}

/** Of each kind of order the last one's. `guid` is the name under which it was sent. */
export function keepReceipt(kind: string, guid: string, receipt: Receipt | undefined): void {
  tabNotes.keep(RECEIPTS + kind, JSON.stringify({ guid, receipt }));
}

export function withReceipt(placed: PlacedOnce | undefined, trail: Pick<OrderTrail, 'kind' | 'customerId'>): PlacedOnce | undefined {
  return placed && { ...placed, receipt: receiptOf(trail.kind, new SentOrderNote(trail).read()?.guid) };
}

function receiptOf(kind: string, guid: string | undefined): Receipt | undefined {
  try {
    const kept = JSON.parse(tabNotes.read(RECEIPTS + kind) ?? '{}') as { guid?: string; receipt?: Receipt };
    return kept.guid === guid ? kept.receipt : undefined;
  } catch {
    return undefined; // Not ours.
  }
}
