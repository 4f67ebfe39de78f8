import { openableAddress } from '../../common/openable_address';
import { parseAddress } from '../../platform/runtime/parse_address';
import { type SearchQuery, withFlatProperties } from '../../platform/runtime/search_address';
import { writeSearchQuery } from '../../platform/runtime/widget_address';

/** The search in a shop page that has a full address; none otherwise. */
export function searchLink(shop: string | null | undefined, query: SearchQuery): string | undefined {
  const address = shop ? parseAddress(shop) : undefined;
  if (!address) return undefined;
  writeSearchQuery(address.searchParams, withFlatProperties(query));
  return openableAddress(address.href);
}
