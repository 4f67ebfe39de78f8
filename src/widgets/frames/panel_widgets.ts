/** Pages of the widget host that deployers show in panels of their own. */
import { type Id } from '../../platform/records/product_records';
import { openableAddress } from '../../common/openable_address';
import { framedWidget, type FrameParams, idOf, takeMerchantId } from './framed_widget';

type Merchant = Id | { id: Id };

/** The page's first route, with the merchant taken out of the parameters. */
const ofMerchant =
  (screen = '') =>
  (params: FrameParams) => {
    const id = takeMerchantId(params);
    return id === undefined ? undefined : `#/widget/${id}${screen}`;
  };

const GiftCardsFrame = framedWidget({
  name: 'GiftCards',
  page: 'gift_cards',
  route: ofMerchant(),
  messages: ['goToCheckout', 'openUs', 'closeUs'],
  operations: ['customerChanged', 'isMobile', 'canUseExternalCheckout', 'opened', 'closed'],
});

export class GiftCardsWidget extends GiftCardsFrame {
  setMerchant(merchant: Merchant): void {
    this.updateLocationHash(`#/widget/${idOf(merchant)}`);
  }
}

const OrderHistoryFrame = framedWidget({
  name: 'OrderHistory',
  page: 'order_history',
  route: ofMerchant(),
  messages: ['goToLogin', 'openViews', 'innerHeightChanged', 'openProduct', 'openUs', 'closeUs'],
  operations: ['customerChanged', 'isMobile', 'opened', 'closed'],
});

export class OrderHistoryWidget extends OrderHistoryFrame {
  setMerchant(merchant: Merchant): void {
    this.updateLocationHash(`#/widget/${idOf(merchant)}`);
  }
}

const NotificationsFrame = framedWidget({
  name: 'Notifications',
  page: 'notifications',
  iframeId: 'orvalia-notification-iframe',
  route(params) {
    params.disable_location_hash_sync = true;
    return ofMerchant('/notifications')(params);
  },
  messages: ['closeUs', 'innerHeightChanged'],
});

export class NotificationsWidget extends NotificationsFrame {
  readonly store_front_url?: string;

  constructor(...[element, params = {}, onReady]: ConstructorParameters<typeof NotificationsFrame>) {
    super(element, params, onReady);
    this.store_front_url = params['store_front_url'] as string | undefined;
  }

  setMerchant(merchant: Merchant): void {
    this.updateLocationHash(`#/widget/${idOf(merchant)}/notifications`);
  }

  /** Without a callback the shop's page performs it, after it has loaded. */
  override _performAction(action: string, params: unknown): void {
    const shop = openableAddress(this.store_front_url);
    if (this.performActionCallback) this.performActionCallback(action, params);
    else if (shop) window.location.assign(`${shop}${shop.includes('#') ? '' : '#'}&performAction=${encodeURIComponent(JSON.stringify({ action, params }))}`);
  }
}

export class ChatWidget extends framedWidget({
  name: 'Chat',
  page: 'chat',
  route: ofMerchant('/conversation'),
  messages: ['closeUs', 'goToLogin', 'conversationChange'],
  operations: ['customerChanged'],
}) {}

const ProductCardFrame = framedWidget({
  name: 'ProductCard',
  page: 'product_card',
  messages: ['propertyClick', 'offersWanted', 'openUs', 'closeUs'],
  operations: ['enableGoBack', 'opened', 'closed'],
});

/** One product over the merchant's page. */
export class ProductCardWidget extends ProductCardFrame {
  declare goBackCallback?: () => void;

  constructor(...settings: ConstructorParameters<typeof ProductCardFrame>) {
    super(...settings);
    this.registerMessages(['goBack']);
  }

  showProduct(merchantId: Id | undefined, productId: Id): void {
    this.updateLocationHash(`#/widget/${merchantId}/product/${productId}`);
  }

  /** In whichever store has it. */
  offerProduct(productId: Id): void {
    this.updateLocationHash(`#/widget/product/${productId}`);
  }

  onGoBack(callback: () => void): void {
    void this.enableGoBack();
    this.goBackCallback = callback;
  }
}
