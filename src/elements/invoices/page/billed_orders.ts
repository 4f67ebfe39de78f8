import { type BilledOrder, type Invoice, type InvoiceItem } from '../invoice';

/** The lines of one order that an invoice bills. */
export interface GroupedOrder {
  /** Absent where the server names no order. */
  id?: string;
  singleProductOrders: BilledOrder[];
}

export function creditLines({ invoice_items = [] }: Invoice): InvoiceItem[] {
  return invoice_items.filter(({ subtotal_amount }) => (subtotal_amount?.units ?? 0) < 0);
}

export function billedOrders({ invoice_items = [] }: Invoice): BilledOrder[] {
  return invoice_items.flatMap(({ referenced_item }) => referenced_item?.single_product_order ?? []);
}

/** The lines of each order together, in the order of their first lines. */
export function groupByOrder(lines: readonly BilledOrder[]): GroupedOrder[] {
  const groups = new Map<string | undefined, GroupedOrder>();
  for (const line of lines) {
    const id = line.mpo?.id;
    const group = groups.get(id) ?? { ...line.mpo, singleProductOrders: [] };
    group.singleProductOrders.push(line);
    groups.set(id, group);
  }
  return [...groups.values()];
}
