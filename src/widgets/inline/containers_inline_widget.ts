import { isSuccess } from '../../platform/client/api_response';
import { withoutNulls } from '../../platform/client/without_nulls';
import { type Id } from '../../platform/records/product_records';
import { parseAddress } from '../../platform/runtime/parse_address';
import { platformTakesCalls } from '../../platform/runtime/platform_ready';
import { fetchAPI } from '../../platform/runtime/resource_storage';
import { failedPlace } from '../../common/loading/failed_place';
import { type Performers } from '../../common/actions/perform';
import { openableAddress, openWindow } from '../../common/openable_address';
import { type ListedProduct, type ProductRequest } from '../../common/widget/widget_contracts';
import { CONTAINERS_MESSAGES } from '../frames/containers_widget';
import { type InlineParams, inlineWidget } from './inline_widget';

export interface ContainersParams extends InlineParams {
  merchant_id?: Id;
  container_id?: Id;
  /** Narrows the products of the container. */
  query_params?: object;
  /** The merchant's shop page; with `host_url`, the page's origin, it may be a path. */
  store_front_url?: string;
  host_url?: string;
  /** A container that stands in the merchant's page already. */
  existing_element?: HTMLElement;
}

/** Products as the merchant has laid them out, in the page itself. */
export class ContainersInlineWidget extends inlineWidget('Containers', CONTAINERS_MESSAGES) {
  readonly merchant_id?: Id;

  constructor(element: Element, params: ContainersParams = {}, onReady?: () => void) {
    super(element, params, onReady);
    const { merchant_id, existing_element, store_front_url, host_url } = params;
    this.merchant_id = merchant_id;
    const shop = (store_front_url && host_url && parseAddress(store_front_url, host_url)?.href) || '';
    this.customElement = existing_element;
    if (existing_element) existing_element.setAttribute('store-url', shop);
    else void this.load(params, shop);
  }

  private async load(params: ContainersParams, shop: string): Promise<void> {
    const { merchant_id, container_id, query_params } = params;
    await platformTakesCalls();
    const answer = await fetchAPI(`merchants/${merchant_id}/web_categories.json`, {
      with_open_category_id: true,
      container_id,
      ...(query_params && { search_params: query_params }),
    });
    if (isSuccess(answer)) this.show('container', { container: withoutNulls(answer.data) }).setAttribute('store-url', shop);
    else this.element!.append(failedPlace(() => void this.load(params, shop), 'The products could not be loaded.'));
  }

  protected override productRequest(product: ListedProduct): ProductRequest {
    return { merchant_id: this.merchant_id, ...super.productRequest(product) };
  }

  /** The only elements whose merchant may choose the window. */
  protected override performers(): Performers {
    return {
      ...super.performers(),
      openURL({ url, openInSameWindow }) {
        const address = openableAddress(url);
        if (address && openInSameWindow) window.location.assign(address);
        else openWindow(url);
      },
    };
  }
}
