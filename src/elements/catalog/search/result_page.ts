/** One page of a search, as the site that ran it hands it over. */
import { type ProductRecord } from '../../../platform/records/product_records';
import { type SearchQuery } from '../../../platform/runtime/search_address';
import { type PromoBanner } from '../containers/slider/promo_banner';

export interface SearchResults {
  products?: ProductRecord[] | null;
  promo_banners?: PromoBanner[] | null;
  /** The maker, when the search is for one. */
  brand?: Brand | null;
}

export interface Brand {
  name?: string | null;
  logo_image_url?: string | null;
  /** Markup. */
  description?: string | null;
}

export interface SearchStep {
  query?: SearchQuery | null;
}

const PAGE_SIZE = 18;
export const PRODUCTS_BETWEEN_BANNERS = 6;

export interface PageLinks {
  previous: string | undefined;
  next: string | undefined;
}

/** Nobody says whether more follows: any page with products offers a next one. */
export function pageLinks(page: string, hasResults: boolean): PageLinks {
  const offset = Number(new URL(page).searchParams.get('skip')) || 0;
  const at = (skip: number) => {
    const address = new URL(page);
    address.searchParams.set('skip', String(Math.max(0, skip)));
    return address.href;
  };
  return { previous: offset > 0 ? at(offset - PAGE_SIZE) : undefined, next: hasResults ? at(offset + PAGE_SIZE) : undefined };
}

/** Another filter, order or step makes another list, which begins with its first product. */
export function searchAnew(page: string, change: (params: URLSearchParams) => void = () => undefined): string {
  const address = new URL(page);
  change(address.searchParams);
  address.searchParams.delete('skip');
  address.searchParams.delete('limit');
  return address.href;
}

/** The first slider is number 0. */
export type GridEntry = { type: 'product'; product: ProductRecord } | { type: 'promoBanner'; banners: PromoBanner[]; slot: number };

/** A slider of all banners follows every sixth product, or as many as are said, as often as there are banners. */
export function gridEntries(products: readonly ProductRecord[], banners: PromoBanner[], productsBetween = PRODUCTS_BETWEEN_BANNERS): GridEntry[] {
  return products.flatMap((product, index): GridEntry[] => {
    const count = (index + 1) / productsBetween;
    const entry: GridEntry = { type: 'product', product };
    return Number.isInteger(count) && count <= banners.length ? [entry, { type: 'promoBanner', banners, slot: count - 1 }] : [entry];
  });
}
