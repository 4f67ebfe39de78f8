import { type GlobalConfig } from '../../platform/configuration/global_config';
import { isUnderOrvaliaHosting, isUnderOrvaliaServerless } from '../../platform/runtime/browser_checks';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { WineClubWidget } from '../frames/wine_club_widget';
import { Deployer } from './deployer';
import { ShopPanels } from './shop_panels';
import { type DeployerConfig } from './site_configuration';

/** The wine clubs of a store as a page. */
export class MainWineClub extends Deployer {
  constructor(element: Element, config: DeployerConfig) {
    super(element, config, {
      provider: 'WineClubProvider',
      isPage: true,
      clientOrigin: 'wineclub',
      styles: 'wine_club',
      panels: { keepsCheckout: true, delayMs: 0 },
    });
  }

  protected override place({ merchantId, enableWineClubCheckoutRedirection }: GlobalConfig): void {
    const element = this.element as HTMLElement;
    element.id = 'orvalia-main-wine-club-widget-container';
    element.replaceChildren();
    const settings = { show_header: false, merchant_id: merchantId, enable_dynamic_height: true };
    const widget = new WineClubWidget(element, settings, () => this.isReady('WineClubWidget'));
    orvaliaWidget().wineClubWidget = widget;
    const panels = ShopPanels.ofPage();
    const hasPages = isUnderOrvaliaServerless();
    const hasCheckoutPage = hasPages || (enableWineClubCheckoutRedirection && isUnderOrvaliaHosting());
    widget.onInnerHeightChanged(height => void (element.style.height = `${height}px`));
    widget.onGoToLogin(() => panels.signIn('wineClub'));
    widget.onGoToCheckout(request => {
      if (hasCheckoutPage) window.location.assign(`/checkout/?wine-club-id=${request.club.id}`);
      else void panels.askCartAboutClub('wineClubCheckout', request);
    });
    widget.onShowDetails(request => {
      if (hasPages) window.location.assign('/profile?section=my_subscriptions');
      else void panels.askCartAboutClub('wineClubSubscriptionInfo', request);
    });
  }

  /** The panel of clubs, when another deployer has made one. */
  toggle(): void {
    orvaliaWidget().wineClubWidgetContainer?.toggle();
  }
}

declare module '../../platform/runtime/orvalia_widget' {
  interface OrvaliaWidget {
    MainWineClub?: typeof MainWineClub;
    wineClubWidget?: WineClubWidget;
  }
}
