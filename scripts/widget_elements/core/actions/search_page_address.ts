/*
 * Turns a products request into a link to /shop on the current origin. A container id replaces
 * group, categories and query, which are added only without one; the title goes along either way.
 */
import { type ProductsRequest } from '../../../common/widget/widget_contracts';
import { encodeProductsQuery } from '../../../../web_platform/runtime/search_address';

/** Where the site's shop page shows these products. */
export function searchPageAddress({ title, container_id, query_params = {} }: ProductsRequest): string {
  const address = new URL('/shop', window.location.origin);
  const { filtered_group_id, views, ...query } = query_params;
  if (container_id) {
    address.searchParams.append('container-id', String(container_id));
  } else {
    if (filtered_group_id) address.searchParams.append('group-id', String(filtered_group_id));
    // One view, a list or none all become a list here, so two views give two category parameters.
    for (const view of [views ?? []].flat()) address.searchParams.append('category', view);
    // The shop page decodes this text twice.
    if (Object.keys(query).length) address.searchParams.append('products-query', encodeProductsQuery(query));
  }
  if (title) address.searchParams.append('title', title);
  return address.href;
}
