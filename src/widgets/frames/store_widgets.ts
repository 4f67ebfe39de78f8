import { type Id } from '../../platform/records/product_records';
import { routeJson } from '../route_json';
import { framedWidget, type FrameParams, idOf, takeMerchantId } from './framed_widget';

export type LocatorMode = 'modal' | 'inline';

const StoreLocatorFrame = framedWidget({
  name: 'StoreLocator',
  page: 'store_locator',
  // The widget's route names stores, and whoever picks one buys there.
  takes_no_link: true,
  route(params) {
    const { query_params, merchant_ids } = params;
    delete params['query_params'];
    return query_params ? mapRoute(query_params, merchant_ids as Id[] | undefined) : undefined;
  },
  messages: ['closeUs', 'goToCheckout', 'setMerchant'],
});

/** The stores that have a product, or that belong to somebody, on a map and in a list. */
export class StoreLocatorWidget extends StoreLocatorFrame {
  queryParams?: unknown;
  displayMode?: LocatorMode;
  private readonly merchantIds?: Id[];

  constructor(...[element, params = {}, onReady]: ConstructorParameters<typeof StoreLocatorFrame>) {
    super(element, params, onReady);
    this.merchantIds = params['merchant_ids'] as Id[] | undefined;
  }

  setQueryParams(query: unknown): void {
    this.queryParams = query;
    this.updateLocationHash(mapRoute(query, this.merchantIds));
  }

  setDisplayMode(mode: LocatorMode): Promise<void> {
    this.displayMode = mode;
    return this.makeCall('setDisplayMode', mode);
  }
}

function mapRoute(query: unknown, merchantIds: readonly Id[] = []): string {
  const stores = merchantIds.length ? `&merchant_ids=${merchantIds.join(',')}` : '';
  return `#/widget/map?query_params=${routeJson(query)}${stores}`;
}

const StoreInfoFrame = framedWidget({
  name: 'StoreInfo',
  page: 'store_info',
  route(params) {
    params.disable_location_hash_sync = true;
    const id = takeMerchantId(params);
    return id === undefined ? undefined : `#/widget/${id}`;
  },
  messages: ['mapClicked', 'phoneClicked', 'emailClicked', 'innerHeightChanged'],
  operations: ['setDesktop'],
});

/** Where a store is, when it is open and how to reach it. */
export class StoreInfoWidget extends StoreInfoFrame {
  /** Older pages leave out the parameters. */
  constructor(element: Element | string, params: FrameParams | (() => void) = {}, onReady?: () => void) {
    if (typeof params === 'function') super(element, {}, params);
    else super(element, params, onReady);
  }

  setMerchant(merchant: Id | { id: Id }): void {
    this.updateLocationHash(`#/widget/${idOf(merchant)}`);
  }
}

declare module '../../platform/runtime/orvalia_widget' {
  interface OrvaliaWidget {
    storeInfoWidget?: StoreInfoWidget;
  }
}
