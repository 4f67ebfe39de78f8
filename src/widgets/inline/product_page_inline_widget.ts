import { type Id } from '../../platform/records/product_records';
import { type InlineParams, inlineWidget, SHOP_REQUESTS } from './inline_widget';

export interface ProductPageParams extends InlineParams {
  /** The product's record. */
  product?: unknown;
  option_id?: Id | null;
  /** A product page that stands in the merchant's page already. */
  existing_element?: HTMLElement;
}

type ProductPageElement = HTMLElement & { optionId?: Id | null };

const optionInAddress = () => new URLSearchParams(window.location.search).get('option-id');

/** A product's page. The address names the option on show, so that links and the browser's Back button reach it. */
export class ProductPageInlineWidget extends inlineWidget('ProductPage', SHOP_REQUESTS) {
  declare customElement: ProductPageElement;
  /** What the page reports while it opens is no choice of the shopper's, and gets no entry in the history. */
  private hasShopperActed = false;

  constructor(element: Element, params: ProductPageParams = {}, onReady?: () => void) {
    super(element, params, onReady);
    const { product, option_id: optionId, existing_element } = params;
    this.customElement = existing_element ?? this.show('product.page', { product, optionId });

    for (const event of ['pointerdown', 'keydown', 'click']) {
      this.customElement.addEventListener(event, () => (this.hasShopperActed = true), { capture: true, once: true });
    }
    this.customElement.addEventListener('currentOptionChanged', event => {
      this.keepInAddress((event as CustomEvent<{ option: { option_id: Id } }>).detail.option.option_id);
    });
    window.addEventListener('popstate', () => {
      const option = optionInAddress();
      if (option === null || option !== String(this.customElement.optionId)) this.customElement.optionId = option;
    });
  }

  private keepInAddress(option: Id): void {
    // The element keeps the option, too: Back to an address without one would set what it was given first, and nothing would change.
    this.customElement.optionId = option;
    if (optionInAddress() === String(option)) return;
    const address = new URL(window.location.href);
    address.searchParams.set('option-id', String(option));
    if (this.hasShopperActed) window.history.pushState(null, '', address);
    else window.history.replaceState(window.history.state, '', address);
  }
}
