import { type GlobalConfig } from '../../platform/configuration/global_config';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { OrderHistoryWidget } from '../frames/panel_widgets';
import { ShopDeployer } from './shop_deployer';
import { ShopPanels } from './shop_panels';
import { type DeployerConfig } from './site_configuration';

/** What the signed-in shopper has ordered. */
export class OrderHistory extends ShopDeployer {
  private orderHistoryReadyCallback?: (widget: OrderHistoryWidget) => void;

  constructor(element: Element, config: DeployerConfig) {
    super(element, config, { provider: 'OrderHistoryProvider', isPage: true, styles: 'order_history', hasMenu: true, panels: {} });
  }

  onOrderHistoryReady(callback: (widget: OrderHistoryWidget) => void): void {
    this.orderHistoryReadyCallback = callback;
  }

  protected override place({ merchantId: merchant_id, enableDynamicHeight: enable_dynamic_height }: GlobalConfig): void {
    this.element.id = 'orvalia-order-history-container';
    const settings = { merchant_id, enable_dynamic_height, show_header: false };
    const widget = new OrderHistoryWidget(this.element, settings, () => {
      this.isReady();
      this.orderHistoryReadyCallback?.(widget);
    });
    orvaliaWidget().orderHistoryWidget = widget;
    widget.onGoToLogin(() => void ShopPanels.ofPage().signIn('orderHistory'));
    widget.onOpenViews(() => window.location.assign('/'));
    this.leadToProducts(widget);
    this.growWith(widget);
  }
}

declare module '../../platform/runtime/orvalia_widget' {
  interface OrvaliaWidget {
    OrderHistory?: typeof OrderHistory;
    orderHistoryWidget?: OrderHistoryWidget;
  }
}
