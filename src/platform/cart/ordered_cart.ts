/**
 * What remains of a cart that is ordered. With the order goes what was in the cart when it was sent. What the shopper has
 * changed since, in any tab and also after the page was loaded anew, is not part of it and stays. The lines alone can't tell
 * that: at some moment in between the server empties its cart, which some tabs see and others don't.
 */
import { notes } from '../client/page_storage';
import type { Identifier } from '../client/records';
import { sameId } from '../records/same_id';
import type { CartLine, CartProduct } from './cart_records';
import type { CartLines } from './cart_lines';

interface OrderedCart {
  /** The account for which a business user has ordered. The carts of the others stay as they are. */
  readonly account?: Identifier | undefined;
  /** The keys of its lines. */
  readonly keys: readonly string[];
  /** How many the shopper has put there since, or taken out. */
  readonly changes: Record<string, { line: CartProduct; count: number }>;
}

const KEY = 'ov_orderedCart ';
const keyOf = (merchantId: Identifier) => KEY + merchantId;

function read(merchantId: Identifier, account: Identifier | undefined): OrderedCart | undefined {
  try {
    const ordered = JSON.parse(notes.read(keyOf(merchantId)) ?? 'null') as OrderedCart | null;
    const isOfOther = account != null && ordered?.account != null && !sameId(ordered.account, account);
    return (!isOfOther && ordered) || undefined;
  } catch {
    return undefined; // Not ours.
  }
}

function keep(merchantId: Identifier, ordered: OrderedCart): void {
  notes.keep(keyOf(merchantId), JSON.stringify(ordered));
}

/** The cart as it is now is on its way to the store. */
export function noteOrdered({ merchantId, products }: CartLines, account?: Identifier): void {
  if (merchantId != null) keep(merchantId, { account, keys: Object.keys(products), changes: {} });
}

export function noteChangeSince({ merchantId }: CartLines, key: string, line: CartProduct, difference: number, account?: Identifier): void {
  const ordered = merchantId != null && difference ? read(merchantId, account) : undefined;
  if (!ordered) return;
  const count = (ordered.changes[key]?.count ?? 0) + difference;
  keep(merchantId!, { ...ordered, changes: { ...ordered.changes, [key]: { line, count } } });
}

/** The lines with the quantities that they have now that the order is placed. Undefined when that has been asked before. */
export function takeRemainder({ merchantId, products }: CartLines, account?: Identifier): CartLine[] | undefined {
  const ordered = merchantId != null ? read(merchantId, account) : undefined;
  if (!ordered) return undefined;
  notes.remove(keyOf(merchantId!));
  const { keys, changes } = ordered;
  return [...new Set([...keys, ...Object.keys(changes)])].flatMap(key => {
    const line = products[key] ?? changes[key]?.line;
    return line ? [{ ...line, quantity: Math.max(changes[key]?.count ?? 0, 0) }] : [];
  });
}

/** What the next customer puts into a cart has nothing to do with the order of the one before. */
export function forgetOrdered(): void {
  for (const key of notes.keys()) if (key.startsWith(KEY)) notes.remove(key);
}
