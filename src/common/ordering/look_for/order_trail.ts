import { type Id } from '../../../platform/records/product_records';
import { type OrderLookup } from './order_lookup';
import { type Receipt } from './receipt';

/** A placed order, as whoever has sold it learns of it. */
export interface PlacedOnce {
  readonly id: Id;
  /** The server's answer, or what the history knows in its form. Absent when another tab has placed it and the history can't be read. */
  readonly answer?: unknown;
  /** What thanks tell. Absent when another tab has placed it. */
  readonly receipt?: Receipt;
}

/** An order read back from the customer's history. */
export interface ArrivedOrder extends PlacedOnce {
  /** Absent where the history doesn't tell it. */
  readonly content?: string;
  readonly answer: unknown;
}

/** Where an order is looked for. */
export interface OrderTrail {
  /** What is bought where, such as "products of 101". Each kind has a history of its own. */
  readonly kind: string;
  readonly customerId: Id | undefined;
  /**
   * The customer's newest order of this kind; undefined before the first one. Fails when it can't be known. A history that only
   * finds what it is asked for is told the content.
   */
  latestOrder(content: string): Promise<ArrivedOrder | undefined>;
  /** For pages that don't sell the kind. */
  readonly lookup?: OrderLookup | undefined;
  /** The history may not list the kind. Then an order that isn't there may have arrived all the same. */
  readonly mayHideOrders?: boolean;
}
