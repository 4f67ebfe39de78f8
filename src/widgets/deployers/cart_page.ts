import { cartToSketch } from '../../platform/cart/cart_to_sketch';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { awaitedByElements, whenPlatformTakesCalls } from '../../platform/runtime/platform_ready';
import { CartPageInlineWidget } from '../inline/page_widgets';
import { makeRoom } from './deployer';
import { goToCheckout } from './shop_panels';
import { ShopDeployer } from './shop_deployer';
import { type DeployerConfig } from './site_configuration';

/** The cart as a page. */
export class CartPage extends ShopDeployer {
  constructor(
    element: Element,
    config: DeployerConfig,
    private readonly params: { existingElement?: HTMLElement } = {},
  ) {
    super(element, config, {
      provider: 'CartPageProvider',
      isPage: true,
      clientOrigin: 'cartPage',
      isNamedAtOnce: true,
      panels: { keepsCheckout: true, customerOf: 'site' },
    });
  }

  /** The cart for the element's sketch is asked for beside the site's configuration. */
  override deploy(): void {
    super.deploy();
    const isShown = new Promise<void>(resolve => whenPlatformTakesCalls(() => void cartToSketch().then(() => resolve(), resolve)));
    awaitedByElements().push({ key: 'cart-page', isShown });
  }

  protected override place(): void {
    const { existingElement: existing_element } = this.params;
    const room = existing_element ? this.element : makeRoom(this.element, 'orvalia-cart-page-container');
    const widget = new CartPageInlineWidget(room, { disable_location_hash_sync: true, existing_element }, () => this.isReady('CartPageWidget'));
    orvaliaWidget().CartPageWidget = widget;
    this.leadToShop(widget);
    widget.customElement!.addEventListener('goToCheckout', goToCheckout);
  }
}

declare module '../../platform/runtime/orvalia_widget' {
  interface OrvaliaWidget {
    CartPage?: typeof CartPage;
    CartPageWidget?: CartPageInlineWidget;
  }
}
