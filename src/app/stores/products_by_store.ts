import { type Id, type ProductRecord } from '../../platform/records/product_records';
import { sameId } from '../../platform/records/same_id';
import { type ContainerNode, type ContainerRecord } from '../../elements/catalog/containers/container_records';

/** A row for each store that has something of it, in the order in which the stores come up. */
export function productsByStore(products: readonly ProductRecord[], text: string): ContainerRecord {
  const rows = new Map<string, ContainerRecord & { nodes: ContainerNode[] }>();
  for (const product of products)
    for (const offer of product.merchants ?? []) {
      const key = String(offer.merchant_id);
      if (!rows.has(key)) rows.set(key, storeRow(offer.merchant_id!, offer.merchant_name, text));
      // The card sells nothing: the shopper has no store yet whose cart it could fill.
      const ofStore = { ...product, merchant_id: offer.merchant_id, show_add_to_cart: false, merchants: [offer] };
      if (!rows.get(key)!.nodes.some(({ params }) => sameId(params?.product?.id, product.id))) rows.get(key)!.nodes.push(tile(ofStore));
    }
  return { type: 'vertical_list', params: { title: 'Root Container', show_container_title: false }, containers: [...rows.values()] };
}

function storeRow(id: Id, name: string | undefined, text: string): ContainerRecord & { nodes: ContainerNode[] } {
  const actions = [
    { type: 'changeMerchant', params: { merchant_id: id } },
    { type: 'openProductSearch', params: { text } },
  ];
  const size = { width: 50, desktop_width: 50, height: 50, desktop_height: 50, right_space: 6 };
  return { type: 'horizontal_list', params: { id, title: name, show_container_title: true, show_placeholder: true, actions, ...size }, nodes: [] };
}

const tile = (product: ProductRecord): ContainerNode => ({
  type: 'product',
  params: { product, width: 40, desktop_width: 20, height: 50, desktop_height: 50, right_space: 8 },
});
