import { type Id } from '../../platform/records/product_records';
import { routeJson } from '../route_json';
import { framedWidget } from './framed_widget';

export const CONTAINERS_MESSAGES = [
  'openProducts',
  'openProductSearch',
  'openProductsQuery',
  'openBasicCategory',
  'openCategory',
  'openEvent',
  'openProduct',
  'useCoupon',
  'openUrl',
  'innerHeightChanged',
] as const;

const ContainersFrame = framedWidget({
  name: 'Containers',
  page: 'containers',
  route: ({ merchant_id, container_id, query_params }) => containerRoute(merchant_id, container_id as Id, query_params as object),
  messages: CONTAINERS_MESSAGES,
});

/** Products as the merchant has laid them out, in a frame. `ContainersInlineWidget` shows them in the page itself. */
export class ContainersWidget extends ContainersFrame {
  readonly merchant_id?: Id;
  readonly container_id?: Id;
  query_params?: object;

  constructor(...[element, params = {}, onReady]: ConstructorParameters<typeof ContainersFrame>) {
    const { merchant_id, container_id, query_params } = params;
    super(element, params, onReady);
    Object.assign(this, { merchant_id, container_id, query_params });
  }

  buildUrlHash(merchantId?: Id, containerId?: Id, queryParams?: object): string {
    return containerRoute(merchantId, containerId, queryParams);
  }

  showProducts(queryParams: object): void {
    this.query_params = queryParams;
    this.updateLocationHash(containerRoute(this.merchant_id, this.container_id, queryParams));
  }
}

function containerRoute(merchantId?: Id, containerId?: Id, queryParams?: object): string {
  const query = queryParams ? `?query_params=${routeJson(queryParams)}` : '';
  return `#/widget/${merchantId}/containers/${containerId}${query}`;
}
