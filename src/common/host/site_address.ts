import { isUnderOrvaliaServerless } from '../../platform/runtime/browser_checks';
import { encodeProductsQuery } from '../../platform/runtime/search_address';
import { readRefinements } from '../../platform/runtime/widget_address';
import { type ProductsRequest } from '../widget/widget_contracts';
import { type Destination } from './host';

/** The pages of a merchant's site. */
export function siteAddress(destination: Destination): string | undefined {
  switch (destination.to) {
    case 'home':
      return page('/');
    case 'login':
      return page('/login');
    case 'cart':
      return page('/cart');
    case 'clubs':
      return page('/wine-clubs');
    case 'checkout': {
      const { invoiceId, eventId, clubId } = destination;
      // A site without a page for its checkout takes the payment in the account, where the invoice stands.
      if (invoiceId && !isUnderOrvaliaServerless()) return page('/profile', { 'invoice-id': invoiceId });
      const item = { 'invoice-id': invoiceId, 'event-id': eventId, 'wine-club-id': clubId };
      return invoiceId || eventId || clubId ? page('/checkout/', item) : page('/checkout');
    }
    case 'placed-order':
      return page('/order-confirmation', { 'order-id': destination.orderId });
    case 'order':
      return page('/profile', { section: 'order_history_item', item_id: destination.orderId });
    case 'profile':
      return page('/profile', { section: destination.section, sub_section: destination.subSection, item_id: destination.itemId });
    case 'product':
      return destination.product.url;
    case 'search':
      return searchPageAddress(destination.request ?? {});
    case 'list':
      return page('/shop', { list_name: destination.name });
    case 'event':
      return page('/events', { 'event-id': destination.eventId });
    case 'consumer-page':
      return page(`/pages/${encodeURIComponent(destination.slug)}`);
  }
}

/** Where the site's shop page shows these products. */
export function searchPageAddress({ title, text, basic_category, container_id, query_params = {} }: ProductsRequest, shop = '/shop'): string {
  const address = new URL(page(shop, { 'ov-query': text, 'basic-category': basic_category, 'container-id': container_id }));
  if (!container_id) writeQuery(address.searchParams, query_params);
  if (title) address.searchParams.append('title', title);
  return address.href;
}

/** Group and categories have keys of their own, which nobody reads beside a whole query: that has them, too. */
function writeQuery(params: URLSearchParams, given: NonNullable<ProductsRequest['query_params']>): void {
  const refinements = readRefinements(name => given[name]);
  const { filtered_group_id, views, ...others } = Object.fromEntries(Object.entries(given).filter(([name]) => !(name in refinements))) as typeof given;
  if (filtered_group_id) params.append('group-id', String(filtered_group_id));
  for (const view of [views ?? []].flat()) params.append('category', view);
  const isAllInAnotherOrder = !filtered_group_id && !views && Object.keys(refinements).length > 0;
  if (Object.keys(others).length || isAllInAnotherOrder) {
    // The server joins these two with "or", so a category would undo the narrower one.
    const wide = others['basic_category'] ? undefined : views;
    // The shop page decodes this text twice.
    params.append('products-query', encodeProductsQuery({ filtered_group_id, views: wide, ...others }));
  }
  for (const [name, value] of Object.entries(refinements)) params.append(name, value);
}

function page(path: string, parameters: Record<string, string | number | undefined> = {}): string {
  const address = new URL(path, window.location.origin);
  for (const [name, value] of Object.entries(parameters)) if (value) address.searchParams.append(name, String(value));
  return address.href;
}
