import { InjectionToken, signal } from '@angular/core';
import { products } from '../../../platform/client/calls/product_calls';
import { type Id, type ProductRecord } from '../../../platform/records/product_records';
import { type ApiCalls } from '../../../common/api/api_calls';
import { type Parameters } from '../../../common/api/query_string';
import { searchRequest } from '../../../common/products/first_search';
import { mergedPages } from '../../../common/lists/merged_pages';
import { type PagedList } from '../../../common/lists/paged_list';
import { type Brand, type SearchResults } from '../../../elements/catalog/search/result_page';
import { type PromoBanner } from '../../../elements/catalog/containers/slider/promo_banner';

/** Finds an answer that somebody has asked for already; undefined where there is none. */
export type AskedAlready = (request: Parameters) => Promise<SearchResults | undefined>;
export const ASKED_ALREADY = new InjectionToken<AskedAlready>('ASKED_ALREADY');

/** What a store answers to one query, page after page. Another query is another search, so no late answer gets into it. */
export class ProductsSearch {
  readonly products: PagedList<ProductRecord>;
  /** The server mixes them anew for each page; those of the first stay. */
  readonly banners = signal<PromoBanner[]>([]);
  readonly brand = signal<Brand | null>(null);

  constructor(api: ApiCalls, merchantId: Id, query: Parameters, pageSize: number, askedAlready?: AskedAlready | null) {
    const start = Number(query['skip']) || 0;
    this.products = mergedPages(
      async (skip, limit) => {
        const request = searchRequest(merchantId, query, start + skip, limit);
        return (await askedAlready?.(request)) ?? products(api).search<SearchResults>(request);
      },
      (answer, skip) => {
        if (start + skip === 0) this.banners.set(answer.promo_banners ?? []);
        if (skip === 0) this.brand.set(answer.brand ?? null);
        return answer.products ?? [];
      },
      pageSize,
    );
  }
}
