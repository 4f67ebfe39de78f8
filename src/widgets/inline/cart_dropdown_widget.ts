import { type Id } from '../../platform/records/product_records';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { BaseWidget } from '../base_widget';
import { type InlineParams } from './inline_widget';

/** The cart under the page's cart icon. It stands on every page, so it leaves colours and actions to what the page is about. */
export class CartDropdownWidget extends BaseWidget<'CartDropdown'> {
  private goToCheckoutCallback?: (detail: unknown) => void;

  constructor(element: Element, params?: InlineParams & { merchantId?: Id }, onReady?: () => void) {
    super({ name: 'CartDropdown', element, inline_widget: true, without_handshake: true, initialization_params: params });
    const cart = Object.assign(document.createElement('ov-elements.cart-dropdown'), { merchantId: params?.merchantId });
    cart.addEventListener('goToCheckout', event => this.goToCheckoutCallback?.((event as CustomEvent).detail));
    this.element!.append(cart);
    if (params?.merchantId != null) orvaliaWidget().cartManager?.followStoreOfPage(params.merchantId);
    setTimeout(() => onReady?.());
  }

  onGoToCheckout(callback: (detail: unknown) => void): void {
    this.goToCheckoutCallback = callback;
  }
}
