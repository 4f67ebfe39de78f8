import type { ApiResponse } from '../client/api_response';
import type { PagedRequest } from '../client/json_requests';
import type { Coordinates, SearchParams } from '../client/records';
import { sameId } from './same_id';
import { sarvikObjects } from './sarvik_objects';
import type { Id } from './product_records';

/** What is searched: a merchant's products, those related to one, those with a barcode, or those near a place. */
export type SearchSubject = Id | { merchant: Id; product: Id } | { merchant: Id; barcode: string } | Coordinates;

interface FoundProduct {
  id?: Id;
}

/** A product, or several that belong together. */
export type SearchItem = FoundProduct | FoundProduct[];

interface SearchPage {
  products?: (SearchItem | { product: FoundProduct })[];
  additional_properties?: Record<string, unknown>;
  promo_banners?: unknown[];
  /** The answer to a barcode, and the same when the merchant has it in stock. */
  product?: FoundProduct;
  in_stock_product?: FoundProduct;
}

/** One product search and what it has found so far, page by page. */
export class Search {
  additional_properties: Record<string, unknown> = {};
  promo_banners: unknown[] = [];
  endOfList = false;
  limit = 20;
  skip = 0;
  items: SearchItem[] = [];
  responses: SearchPage[] = [];
  busy = false;
  error = false;
  errorMsg: unknown;
  /** The page under way; another one, or none, once the search has started over. */
  #page: Promise<void> | undefined;

  /** `params` are the filters, or for a product or barcode the offer types. */
  constructor(
    readonly initParams: SearchSubject,
    public params: SearchParams | string | string[] = {},
  ) {
    if (!initParams) throw new Error('Must Include initParams');
  }

  /** Reads the next page; true when there are no more. */
  async getItems(params?: SearchParams | string | string[]): Promise<boolean> {
    if (params) this.params = params;
    this.searchCall();
    // The search may start over meanwhile; then its new page is the one to wait for.
    let page: Promise<void> | undefined;
    while (page !== this.#page) {
      page = this.#page;
      await page;
    }
    return this.error ? Promise.reject(this.errorMsg) : this.endOfList;
  }

  searchCall(): void {
    if (this.busy || this.endOfList) return;
    this.busy = true;
    const page = this.#readPage(() => page === this.#page);
    this.#page = page;
  }

  async #readPage(isCurrent: () => boolean): Promise<void> {
    let response: ApiResponse<SearchPage> | undefined;
    let failure: unknown;
    try {
      response = await this.#request().skip(this.skip).limit(this.limit).on();
    } catch (error) {
      failure = error;
    }
    // The pause also lets `searchCall` note the page when the request could not even be made.
    await undefined;
    if (!isCurrent()) return;
    this.busy = false;
    if (response?.result === 0) {
      this.#takePage(response.data ?? {});
    } else {
      this.error = true;
      this.errorMsg = response ? response.errors : failure;
    }
  }

  #request(): PagedRequest<SearchPage> {
    const { merchants, products } = window.Sarvik;
    const { initParams: subject } = this;
    const filters = this.params as SearchParams;
    const offerTypes = this.params as string | string[];
    if (typeof subject !== 'object') return merchants.search(subject, filters) as PagedRequest<SearchPage>;
    if ('product' in subject) return products.related(subject.product, subject.merchant, offerTypes) as PagedRequest<SearchPage>;
    if ('barcode' in subject) return products.by_barcode(subject.barcode, subject.merchant, offerTypes) as PagedRequest<SearchPage>;
    return products.search(subject.lat, subject.lng, filters) as PagedRequest<SearchPage>;
  }

  #takePage(page: SearchPage): void {
    const { products = [] } = page;
    if (products.length === 0) {
      this.endOfList = true;
      if (page.product || page.in_stock_product) this.responses.push(page);
      return;
    }
    this.responses.push(page);
    this.items.push(...products.map(item => ('product' in item && item.product ? item.product : (item as SearchItem))));
    this.additional_properties = page.additional_properties ?? {};
    this.promo_banners = page.promo_banners ?? [];
    this.skip += this.limit;
  }

  getResults(): SearchItem[] {
    return this.items;
  }

  lastResponse(): SearchPage | undefined {
    return this.responses.at(-1);
  }

  /** The product, or the group that holds it. */
  getResult(id: Id): SearchItem {
    return this.items.findLast(item => [item].flat().some(product => sameId(product.id, id))) ?? {};
  }

  getResultByIndex(index: number): SearchItem | undefined {
    return this.items[index];
  }

  getErrorMsg(): unknown {
    return this.errorMsg;
  }

  reset(view?: string): void {
    this.#startOver();
    this.getAllAdditionalProperties({ views: [view] }).catch((error: unknown) => console.error('Failed getting the additional properties', error));
  }

  #startOver(): void {
    this.#page = undefined;
    this.endOfList = false;
    this.error = false;
    this.busy = false;
    this.items = [];
    this.skip = 0;
  }

  changeLimit(limit: number): void {
    this.limit = limit;
  }

  orderBy(field: string, direction: string): void {
    if (!/^(asc|desc)$/i.test(direction)) throw new Error('Direction Must be ASC or DESC');
    this.reset();
    (this.params as SearchParams).order = `${field} ${direction}`;
    // Whoever shows the list reads a failure from `error`.
    this.getItems().catch(() => undefined);
  }

  getParams(): SearchParams | string | string[] {
    return this.params;
  }

  async getAllAdditionalProperties(params: object): Promise<Record<string, unknown>> {
    const { data } = await window.Sarvik.products.getAdditionalProperties(this.initParams as string, params as SearchParams);
    if (!data) throw new Error('The server sent no additional properties.');
    return (this.additional_properties = data.additional_properties as Record<string, unknown>);
  }
}

declare module './sarvik_objects' {
  interface SarvikObjects {
    Search?: typeof Search;
  }
}

export function installSearch(): void {
  sarvikObjects().Search = Search;
}
