import { inject, Injectable, signal } from '@angular/core';
import { itemOrders, type ItemOrder, type OrderItem as SentItem } from '../../platform/client/calls/item_order_calls';
import { sameId } from '../../platform/records/same_id';
import { type Id } from '../../platform/records/product_records';
import { SarvikApiService } from '../api/sarvik_api_service';
import { CustomerManager } from '../customer/customer_manager';
import { type TotalsAnswer } from '../ordering/order_choices';
import { lookUp, type OrderLookup } from '../ordering/order_lookup';
import { type OrderTrail } from '../ordering/order_placement';
import { usualReference, wishMark } from '../ordering/item_trail';

/** Something that is bought by itself, such as a gift card. */
export interface OrderItem extends SentItem {
  item_id: Id;
  /** For the shopper; the server has its own. */
  item_description: string;
  /** The store where it takes place, if not the one that is paid. */
  store_name?: string;
  /** The name under which the server files the customer's orders of the item, where it is known. */
  loose_reference?: string;
  item_quantity: number;
  /** The price, where the buyer chooses it. */
  item_price?: number;
  /** Nothing is paid for it, so nobody is asked for a card. */
  isFree?: boolean;
  item_metadata?: object;
}

/** Prices, orders and finds orders of single items. Each fails with a text for the shopper. */
@Injectable({ providedIn: 'root' })
export class ItemOrders {
  private readonly api = inject(SarvikApiService);
  private readonly calls = itemOrders(this.api);
  private readonly customers = inject(CustomerManager);

  /** How often something was bought in this window. Whoever shows what the customer has asks anew. */
  readonly purchases = signal(0);

  preview(merchantId: Id, items: readonly OrderItem[]): PromiseLike<TotalsAnswer> {
    return this.calls.previewOrder(merchantId, withoutTexts(items));
  }

  /** The trail of an order, at whichever store of a chain: another tab may choose another one meanwhile. The answer that it finds is an `ItemOrder`. */
  trail(items: readonly OrderItem[]): OrderTrail {
    const known = items[0]?.loose_reference;
    const reference = known ?? usualReference(items[0]!);
    // Whoever buys another card for somebody knows first what has become of this one.
    const lookup: OrderLookup = { of: 'items', reference, isForSomebody: hasWishes(items) };
    return {
      kind: reference,
      customerId: this.customers.customer.id,
      mayHideOrders: !known,
      lookup,
      latestOrder: content => lookUp(this.api, lookup, content),
    };
  }

  /** The customer's newest order of the item; `reference` is, for example, "event_ticket_31". */
  async find(merchantId: Id, reference: string): Promise<ItemOrder> {
    const order = (await this.calls.getSentOrders(reference)).find(({ receiver }) => sameId(receiver?.node_id, merchantId));
    if (!order) throw "Couldn't find the given ordered items.";
    return order;
  }
}

const hasWishes = (items: readonly OrderItem[]) => items.some(({ item_metadata }) => item_metadata !== undefined);
const quantitiesOf = (quantities: readonly (number | undefined)[]) => quantities.join(', ');

/** Tells orders of an item apart. The browser keeps no names for that. */
export function contentOf(items: readonly OrderItem[]): string {
  const quantities = quantitiesOf(items.map(({ item_quantity }) => item_quantity));
  return hasWishes(items) ? `${quantities} ${wishMark(items)}` : quantities;
}

export function withoutTexts(items: readonly OrderItem[]): SentItem[] {
  return items.map(({ item_description: _, loose_reference: __, isFree: ___, store_name: ____, ...item }) => item);
}
