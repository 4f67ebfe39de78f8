import { type GlobalConfig } from '../../platform/configuration/global_config';
import { type Id } from '../../platform/records/product_records';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { ContainersInlineWidget } from '../inline/containers_inline_widget';
import { type ContainersConfig, ROOM_ID } from './containers';
import { addressOf } from './shop_address';
import { makeRoom } from './deployer';
import { linkedEvent } from './named_in_address';
import { ShopDeployer } from './shop_deployer';

/** A page that the merchant has laid out, on a site that has a page for everything else. */
export class ServerlessContainers extends ShopDeployer {
  constructor(
    element: Element,
    private readonly widgetConfig: ContainersConfig,
  ) {
    super(element, widgetConfig, {
      provider: 'ContainersProvider',
      isPage: true,
      clientOrigin: 'containers',
      styles: 'containers',
      hasMenu: true,
    });
  }

  protected override place({ merchantId: merchant_id, storeFrontUrl: store_front_url }: GlobalConfig): void {
    const eventId = linkedEvent(true);
    if (eventId) window.location.assign(`/events?event-id=${eventId}`);

    const { containerId: container_id, queryParams: query_params, existingElement: existing_element } = this.widgetConfig;
    const room = existing_element ? this.element : makeRoom(this.element, ROOM_ID);
    const settings = { merchant_id, container_id, query_params, store_front_url, host_url: window.location.origin, disable_location_hash_sync: true };
    const widget = new ContainersInlineWidget(room, { ...settings, existing_element });
    orvaliaWidget().containersWidget = widget;
    this.leadToShop(widget);
    widget.onOpenProduct(({ product_id, option_id }) => void (product_id != null && this.openProduct(product_id, option_id)));
    this.growWith(widget);
  }

  protected override openProducts(request: Parameters<ShopDeployer['openProducts']>[0]): void {
    if (request.query_params) super.openProducts(request, false);
  }

  /** Merchants' pages call it without a store, which all other deployers take first. */
  override openProduct(productId: Id, optionId?: Id | null): void {
    const shop = this.config.storeFrontUrl ?? `${window.location.origin}/shop`;
    window.location.assign(addressOf.product(shop, productId, this.optionForLink(optionId)));
  }
}

declare module '../../platform/runtime/orvalia_widget' {
  interface OrvaliaWidget {
    ServerlessContainers?: typeof ServerlessContainers;
  }
}
