import { CUSTOMER_CHANGES } from '../../common/widget/widget_contracts';
import { framedWidget } from './framed_widget';

const OFFER_TYPES = ['pick_up', 'delivery', 'shipping'];

const CartFrame = framedWidget({
  name: 'Cart',
  page: 'widget_mobile',
  iframeId: 'orvalia-cart-iframe',
  messages: [
    'goToCheckout',
    'goToPayment',
    'canUseExternalCheckout',
    'goToExternalCheckout',
    'removeFromCart',
    'addToCart',
    'cartContentChange',
    'transactionSuccess',
    'subscriptionSuccess',
    'customerPhoneChange',
    ...CUSTOMER_CHANGES,
    'customerLogin',
    'customerLogout',
    'merchantSet',
    'wentToCheckout',
    'isEmpty',
    'goBack',
    'openUs',
    'closeUs',
  ],
  operations: [
    'goToCheckout',
    'goToPayment',
    'goToLogin',
    'setMerchant',
    'customerChanged',
    'customerLoggedOut',
    'removeFromCart',
    'wineClubCheckout',
    'wineClubSubscriptionInfo',
    'getCartContent',
    'isEmpty',
    'clearCart',
    'opened',
    'closed',
    'useCoupon',
  ],
});

/** The cart and its checkout in a frame. The cart itself is the page's one, so the widget only passes on what both say. */
export class CartWidget extends CartFrame {
  /** Says in whose name the orders are placed: "app://cartIcon.<web id>". */
  setOrigin(origin: string): Promise<void> {
    return this.makeCall('sourceURL', origin);
  }

  customerAddressChanged(address: unknown): Promise<void> {
    return this.makeCall('editAddress', address);
  }

  offerTypeChanged(offerType: string): Promise<void> | undefined {
    if (OFFER_TYPES.includes(offerType)) return this.makeCall('offerTypeChanged', offerType);
    console.error(`offerTypeChanged was called with invalid offer type: ${offerType}`);
    return undefined;
  }

  /** Takes a product, or a record of a product and its quantity. */
  addToCart(params: unknown, quantity?: number): Promise<void> {
    const request = Object(params) as { product?: unknown; quantity?: number };
    const isRequest = Object.hasOwn(request, 'product') && Object.hasOwn(request, 'quantity');
    if (isRequest) request.quantity ||= 1;
    return this.makeCall('addToCart', (isRequest ? request : { product: params, quantity: quantity || 1 }) as { product: unknown; quantity: number });
  }

  loadFromRemote(merchantId: string | number): Promise<void> {
    return this.makeCall('loadFromRemote', { merchantId });
  }

  /** From now on the checkout is a page of the merchant's own site. */
  enableExternalCheckout(path?: string): Promise<void> {
    this.onGoToExternalCheckout(() => window.location.assign(path || '/checkout'));
    return this.makeCall('canUseExternalCheckout', true);
  }
}
