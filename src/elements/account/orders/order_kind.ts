import { mdiCalendarOutline, mdiPackageVariantClosed, mdiShoppingOutline, mdiTrayArrowUp, mdiTruckOutline, mdiWarehouse } from '@mdi/js';
import { type OrderRecord } from '../../../common/ordering/history/order_records';

interface OrderKind {
  text: string;
  icon?: string;
}

const ICONS = new Map([
  ['pick_up', mdiShoppingOutline],
  ['scheduled', mdiCalendarOutline],
  ['delivery', mdiTruckOutline],
  ['shipping', mdiPackageVariantClosed],
  ['purchase_order', mdiPackageVariantClosed],
]);

/** How an order reaches its buyer. Goods that go into storage or leave it say so before all else. */
export function orderKind({ type, pretty_type, single_product_orders }: OrderRecord): OrderKind {
  switch (single_product_orders[0]?.stored_item_action) {
    case 'put_in_storage':
      return { text: 'Bill and store purchase', icon: mdiWarehouse };
    case 'release_from_storage':
      return { text: 'Bill and store release', icon: mdiTrayArrowUp };
    default:
      return { text: pretty_type, icon: ICONS.get(type) };
  }
}
