/** An order of products, told from others by its bottles: those in a cart and those that the server has kept. */
import { type EntityReference } from '../../../platform/configuration/global_config';
import { feesOf, sumOf } from '../../../platform/cart/money';
import { type Id } from '../../../platform/records/product_records';
import { type ApiCalls } from '../../api/api_calls';
import { ProductModel } from '../../products/product_model';
import { orderHistory } from '../history/order_history_calls';
import { type SingleProductOrder } from '../history/order_records';
import { type ArrivedOrder } from './order_trail';

/** The server's answer to an order of products. */
export interface PlacedAnswer {
  readonly order: {
    readonly id: Id;
    readonly total_amount?: unknown;
    readonly tax_amount?: unknown;
    readonly single_product_orders?: readonly SingleProductOrder[];
  };
}

export function contentOfCart(products: readonly ProductModel[]): string {
  return contentOf(products.map(({ currentOptionId, quantity }) => [currentOptionId, quantity]));
}

/** The customer's newest order at the seller. */
export async function latestOrderOf(api: ApiCalls, seller: EntityReference): Promise<ArrivedOrder | undefined> {
  const { orders } = await orderHistory(api).fetchOrders(seller, 0, 1);
  const [order] = orders;
  if (!order) return undefined;
  const lines: readonly SingleProductOrder[] | undefined = order.single_product_orders;
  const content = lines && contentOf(lines.map(({ option, quantity }) => [option?.option_id, quantity]));
  return { id: order.id, ...(content !== undefined && { content }), answer: { order } satisfies PlacedAnswer };
}

/** The lines of a placed order with their paid extras, which stand beside the option there. */
export function placedLines(lines: readonly SingleProductOrder[]): ProductModel[] {
  return lines.map(line => {
    const product = ProductModel.fromSpo(line);
    const extras = (product.paidExtras ?? []).map(({ key, ...modifier }) => ({ id: key, ...modifier }));
    if (extras.length === 0) return product;
    const total = line.estimated_total_price ?? sumOf([line.price, feesOf(extras)]) * Number(line.quantity);
    return Object.assign(product, { option: { ...product.option, selected_product_modifiers: extras }, estimated_total_price: total });
  });
}

/** The server keeps lines in an order of its own. */
function contentOf(lines: readonly (readonly [optionId: Id | undefined, quantity: number | undefined])[]): string {
  return lines
    .map(line => line.join(' x '))
    .sort()
    .join(', ');
}
