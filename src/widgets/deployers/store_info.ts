import { type GlobalConfig } from '../../platform/configuration/global_config';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { StoreInfoWidget } from '../frames/store_widgets';
import { Deployer } from './deployer';
import { type DeployerConfig } from './site_configuration';

/** Where a store is, when it is open and how to reach it. */
export class Storeinfo extends Deployer {
  private storeInfoReadyCallback?: (widget: StoreInfoWidget) => void;

  constructor(element: Element, { merchantId, webId, colorScheme, enableDynamicHeight = false }: DeployerConfig) {
    const config = { merchantId, webId, colorScheme, enableDynamicHeight };
    super(element, config, { provider: 'StoreInfoProvider', isPage: true, styles: 'store_info' });
  }

  onStoreInfoReady(callback: (widget: StoreInfoWidget) => void): void {
    this.storeInfoReadyCallback = callback;
  }

  protected override place({ merchantId: merchant_id, enableDynamicHeight: enable_dynamic_height }: GlobalConfig): void {
    this.element.id = 'orvalia-store-info-container';
    const widget = new StoreInfoWidget(this.element, { merchant_id, enable_dynamic_height }, () => {
      this.isReady('StoreInfoWidget');
      this.storeInfoReadyCallback?.(widget);
    });
    orvaliaWidget().storeInfoWidget = widget;
    this.growWith(widget);
  }
}

declare module '../../platform/runtime/orvalia_widget' {
  interface OrvaliaWidget {
    Storeinfo?: typeof Storeinfo;
  }
}
