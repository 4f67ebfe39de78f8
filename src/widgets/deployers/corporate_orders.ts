import { type Id } from '../../platform/records/product_records';
import { type GlobalConfig } from '../../platform/configuration/global_config';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { CorporateOrdersInlineWidget } from '../inline/page_widgets';
import { Deployer } from './deployer';
import { type DeployerConfig } from './site_configuration';

/** One order for many recipients. */
export class CorporateOrders extends Deployer {
  /** The container whose products are offered. */
  readonly containerId?: Id;

  constructor(element: Element, config: DeployerConfig & { containerId?: Id }) {
    super(element, config, {
      provider: 'CorporateOrdersProvider',
      isPage: true,
      clientOrigin: 'corporateOrders',
      isNamedAtOnce: true,
      hasMenu: true,
      panels: {},
    });
    this.containerId = config.containerId;
    this.merchantId = config.merchantId;
    if (config.colorScheme) this.setColorScheme(config.colorScheme);
  }

  protected override place({ merchantId }: GlobalConfig): void {
    const { containerId } = this;
    orvaliaWidget().CorporateOrdersWidget = new CorporateOrdersInlineWidget(this.element, { merchantId, containerId }, () =>
      this.isReady('CorporateOrdersWidget'),
    );
  }
}

declare module '../../platform/runtime/orvalia_widget' {
  interface OrvaliaWidget {
    CorporateOrders?: typeof CorporateOrders;
    CorporateOrdersWidget?: CorporateOrdersInlineWidget;
  }
}
