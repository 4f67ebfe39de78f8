import { type Id } from '../../platform/records/product_records';
import { sameId } from '../../platform/records/same_id';

/** An order that was sent: on its way, or placed. */
export interface SentOrder {
  readonly customerId: Id | undefined;
  /** What was ordered, as `Placeable.content` says it. */
  readonly content: string;
  /** The customer's newest order before this one. */
  readonly lastOrderId?: Id | undefined;
  /** Nobody could tell which order that was, so this one can't be told from it. */
  readonly isUntraceable?: boolean;
  /** When it was sent. */
  readonly time: number;
  /** When it shows in the history, if it has arrived at all. Until a failure tells better, a bank may take its time. */
  readonly storedBy?: number;
  /** Known once the server has answered. */
  readonly placedAs?: Id;
}

/** By then whoever orders the same again means it. */
const REMEMBERED_FOR_MS = 10 * 60_000;

/** For pages that may not keep anything: at least a second press on this one finds the note. */
const pageMemory = new Map<string, string>();

const KEY = 'ov_orderAttempt ';

/** Whether this browser has placed that order lately. */
export function hasPlaced(orderId: Id): boolean {
  try {
    const { localStorage } = window;
    return Object.keys(localStorage).some(key => key.startsWith(KEY) && sameId(parsed(localStorage.getItem(key))?.placedAs, orderId));
  } catch {
    return false;
  }
}

/**
 * What the browser keeps about the last order of one kind, for a page that is loaded anew while the order is on its way,
 * and for a second tab with the same cart.
 */
export class OrderNote {
  private readonly key: string;

  constructor(
    kind: string,
    private readonly customerId: Id | undefined,
  ) {
    this.key = KEY + kind;
  }

  write(order: SentOrder): void {
    const text = JSON.stringify(order);
    try {
      window.localStorage.setItem(this.key, text);
    } catch {
      pageMemory.set(this.key, text);
    }
  }

  erase(): void {
    pageMemory.delete(this.key);
    try {
      window.localStorage.removeItem(this.key);
    } catch {
      // Then it isn't there.
    }
  }

  read(): SentOrder | undefined {
    const order = parsed(this.text());
    const isOurs = order && sameId(order.customerId, this.customerId) && Date.now() - order.time < REMEMBERED_FOR_MS;
    return isOurs ? order : undefined;
  }

  private text(): string | null | undefined {
    try {
      return window.localStorage.getItem(this.key) ?? pageMemory.get(this.key);
    } catch {
      return pageMemory.get(this.key);
    }
  }
}

function parsed(text: string | null | undefined): SentOrder | null {
  try {
    return JSON.parse(text ?? 'null') as SentOrder | null;
  } catch {
    return null; // Not ours.
  }
}
