import type { ProductRecord } from '../records/product_records';
import { sameId } from '../records/same_id';
import type { CartLine } from './cart_records';

export type LineMap = Record<string, CartLine>;

const orders = new WeakMap<LineMap, ReadonlySet<string | symbol>>();

/**
 * Cart lines by product key, in the order in which they were added.
 *
 * A plain object lists keys that look like whole numbers first, and option ids do. Older callers go through
 * `cart.products` as they like, so the order is kept underneath.
 */
export function createLineMap(): LineMap {
  const order = new Set<string | symbol>();
  const lines = new Proxy(Object.create(null) as LineMap, {
    ownKeys: () => [...order],
    defineProperty(lines, key, line) {
      order.add(key);
      return Reflect.defineProperty(lines, key, line);
    },
    deleteProperty(lines, key) {
      order.delete(key);
      return Reflect.deleteProperty(lines, key);
    },
  });
  orders.set(lines, order);
  return lines;
}

/** Older callers may have put a plain object in the map's place. */
export function countLines(lines: LineMap): number {
  return orders.get(lines)?.size ?? Object.keys(lines).length;
}

/** The line of a key. The server may name a unit where the shopper chose none: then the option tells. */
export function findLine(lines: LineMap, key: string, { option }: ProductRecord): CartLine | undefined {
  const ofOption = Object.values(lines).filter(line => sameId(line.option?.option_id, option?.option_id));
  return lines[key] ?? ofOption.sort((one, other) => other.quantity - one.quantity)[0];
}
