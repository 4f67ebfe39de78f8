import { sameId } from '../records/same_id';
import type { CartLine } from './cart_records';
import type { ProductOption } from '../records/product_records';

interface Index {
  numberOfLines: number;
  linesByOption: Map<string, CartLine[]>;
}

/** Shared by all mirrors of a window, which hold the same announced lines. */
const indexes = new WeakMap<CartLine[], Index>();

/** Every product card on a page asks this at each rendering, so nobody walks through a large cart. */
export function linesOfOption(lines: CartLine[], { option_id, merchant_id }: ProductOption): CartLine[] {
  let index = indexes.get(lines);
  if (index?.numberOfLines !== lines.length) {
    index = { numberOfLines: lines.length, linesByOption: groupByOption(lines) };
    indexes.set(lines, index);
  }
  return (index.linesByOption.get(String(option_id)) ?? []).filter(line => sameId(line.option!.merchant_id, merchant_id));
}

function groupByOption(lines: CartLine[]): Map<string, CartLine[]> {
  const groups = new Map<string, CartLine[]>();
  for (const line of lines) {
    if (!line.option) continue;
    const id = String(line.option.option_id);
    const group = groups.get(id);
    if (group) group.push(line);
    else groups.set(id, [line]);
  }
  return groups;
}
