import { type GlobalConfig } from '../../platform/configuration/global_config';
import { isUnderOrvaliaHosting } from '../../platform/runtime/browser_checks';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { GiftCardsWidget } from '../frames/panel_widgets';
import { pageSlots } from '../page_slots';
import { Deployer } from './deployer';
import { type DeployerConfig } from './site_configuration';

/** Sells and redeems the eGift cards of a store. */
export class GiftCards extends Deployer {
  private giftCardsReadyCallback?: (widget: GiftCardsWidget) => void;

  constructor(element: Element, config: DeployerConfig) {
    super(element, config, { provider: 'GiftCardsProvider', isPage: true, styles: 'gift_cards', hasMenu: true, panels: {} });
  }

  onGiftCardsReady(callback: (widget: GiftCardsWidget) => void): void {
    this.giftCardsReadyCallback = callback;
  }

  protected override place(config: GlobalConfig): void {
    const { merchantId: merchant_id, enableDynamicHeight: enable_dynamic_height } = config;
    this.element.id = 'orvalia-gift-cards-container';
    const settings = { merchant_id, enable_dynamic_height, disable_location_hash_sync: true, show_header: false };
    const widget = new GiftCardsWidget(this.element, settings, () => {
      if (config.enableGiftCardCheckoutRedirection && isUnderOrvaliaHosting()) void widget.canUseExternalCheckout(true);
      this.isReady();
      this.giftCardsReadyCallback?.(widget);
    });
    orvaliaWidget().giftCardsWidget = widget;
    widget.onGoToCheckout(({ giftCard }) => window.location.assign(`/checkout/?gift-card-id=${giftCard.id}`));
    this.growWith(widget);
    widget.onCloseUs(() => pageSlots().giftCardsContainer?.close());
  }
}

declare module '../../platform/runtime/orvalia_widget' {
  interface OrvaliaWidget {
    GiftCards?: typeof GiftCards;
    giftCardsWidget?: GiftCardsWidget;
  }
}
