/**
 * What a page may hand to each custom element and hear from it. Plain data: the small script that
 * registers the names carries this table and nothing of the components behind it (see `elements.ts`).
 *
 * An input is a property and, in kebab form, an attribute of the element; an output is an event.
 * The rows stand in the order in which the elements are defined. Names that look misspelt or mixed
 * are the ones that pages use.
 */
export interface ElementInterface {
  inputs?: readonly string[];
  outputs?: readonly string[];
  /** The pixels kept free while the component is on its way, so that nothing below the element jumps. */
  height?: number;
}

export const ELEMENT_INTERFACES = {
  'customer-login-status': {},
  'profile-icon': {},
  'single-event-row': { inputs: ['event'] },
  'events-container': { inputs: ['eventClick', 'events'] },
  'ov-events': { inputs: ['entity', 'eventClick', 'associatedMerchants'], outputs: ['notifyEventClick'] },
  form: { inputs: ['formId'] },
  'search-results': { inputs: ['merchantId', 'searchResults', 'searchParams'], outputs: ['onResetFilter'], height: 600 },
  'search-breadcrumbs': { outputs: ['mobileFilterToggle'] },
  product: { inputs: ['productId', 'merchantId'], height: 330 },
  'product.page': { inputs: ['product', 'optionId'], outputs: ['currentOptionChanged', 'switchStore'], height: 600 },
  'product-item': { inputs: ['product', 'styleGuide', 'nodeIndex'], outputs: ['onProductClick'], height: 330 },
  'product.image': { inputs: ['product', 'size', 'preloadImageSize'] },
  'product.rating': { inputs: ['product', 'style'] },
  'product.badge': { inputs: ['product', 'option'] },
  'product.review-stars': { inputs: ['rating', 'clickable'], outputs: ['selectedRating'] },
  'product.description': { inputs: ['product'] },
  'product.share': { inputs: ['baseUrl', 'type', 'id'] },
  'product.stock-components': { inputs: ['merchantId', 'stockComponents'] },
  'wine-clubs': { inputs: ['merchant', 'clubSelectedCallback', 'subscribeToClubCallback'] },
  'club-container': { inputs: ['club'], outputs: ['subscribeClub', 'showDetails'] },
  'clubs-list': { inputs: ['clubs'], outputs: ['clubSelectedCallback', 'subscribeToClubCallback'] },
  'product-badges': { inputs: ['productOption'] },
  'product-badge-icons': { inputs: ['product', 'isHorizontalView'] },
  'product-item-lists': { inputs: ['product'], outputs: ['productStatusChangedCallback'] },
  'customer-reviews-main': { inputs: ['product', 'headless'] },
  'external-reviews-main': { inputs: ['product', 'headless'] },
  'product-options-container': { inputs: ['optionSelectedCallback', 'product', 'selectedOption', 'options', 'hideSingleOption'], outputs: ['optionSelected'] },
  'product-modifiers-selector': { inputs: ['product', 'selectedModifiers'], outputs: ['modifierSelectedCallback'] },
  'products-filter-container': { inputs: ['queryParams', 'standAlone', 'paramsChanged', 'onClose', 'clearParams'] },
  'product-option-label': { inputs: ['product', 'option', 'hideSingleOption'] },
  'product-price-discount': { inputs: ['option', 'selectedProductModifiers', 'price', 'discountPrice', 'displayParams'] },
  'product-price-rules': { inputs: ['option', 'product'] },
  'offer-type-offers-container': { inputs: ['product', 'optionId', 'modalLocation'] },
  'product-offers-wrapper': {
    inputs: ['entityId', 'merchant', 'currentMerchantId', 'availableMerchants', 'productId', 'productOptions', 'option'],
    outputs: ['merchantChanged', 'productChanged', 'addressChanged'],
  },
  'product-quantity': {
    inputs: ['product', 'quantity', 'styleGuide', 'onCurrentOptionClicked', 'onOptionSelected'],
    outputs: ['currentOptionClicked', 'optionSelected'],
  },
  'product-cart-actions': { inputs: ['product', 'styleGuide'] },
  'product-not-found': { inputs: ['storeUrl'] },
  'common-modal': { inputs: ['data'], outputs: ['modalClosed'] },
  container: { inputs: ['container', 'customContainerElement', 'groupTitle'], height: 330 },
  'search-box': { inputs: ['merchantId', 'shopPage'], height: 44 },
  'corporate-orders': { inputs: ['merchantId', 'containerId'] },
  checkout: { inputs: ['merchantId', 'context', 'contextId'], outputs: ['goToLogin', 'onGoBack', 'onContinueShopping'] },
  'product-selector-container': { inputs: ['modifiers', 'selectedModifiers'], outputs: ['optionSelectedCallback'] },
  'time-scheduler': { inputs: ['onTimeSelected'] },
  slider: { inputs: ['banners', 'containerElement'] },
  'store-reviews': { inputs: ['reviews'] },
  'cart-dropdown': { inputs: ['merchantId', 'showHeader', 'storedProducts', 'alwaysListStoredItems'], outputs: ['goToCheckout'] },
  'chain-store-picker': {},
  'connected-store-map': { inputs: ['entityId', 'productParams'] },
  'profile-page': {},
  'cart-page': { inputs: ['merchantId', 'showHeader', 'storedProducts', 'alwaysListStoredItems'], outputs: ['goToCheckout'] },
  'reset-password-page': { inputs: ['token', 'user_type'] },
  'login-page': {},
  'containers.node.image': { inputs: ['node', 'isHero', 'nodeIndex', 'containerHeight', 'nodeInnerStyle', 'isInsideSlider', 'isVisible'] },
  'containers.node.brand_card': { inputs: ['node', 'nodeIndex', 'nodeInnerStyle'] },
  'containers.node.product': { inputs: ['node', 'nodeIndex', 'nodeInnerStyle'] },
  'containers.node.text': { inputs: ['node', 'nodeIndex', 'nodeInnerStyle'], outputs: ['nodeClicked'] },
  'containers.node.event': { inputs: ['node', 'nodeIndex', 'nodeInnerStyle', 'isDesktop'], outputs: ['nodeClicked'] },
  'containers.node.node': { inputs: ['node', 'nodeIndex', 'containerElement', 'container', 'isInsideSlider', 'isVisible', 'isHero', 'containerHeight'] },
  'popup-manager': { inputs: ['popups', 'notificationPreferences'] },
  'instagram-viewer': { inputs: ['instagramData'] },
  'product-availability-notification': { inputs: ['product'] },
  'checkout-confirmation': { inputs: ['orderId', 'merchantId'] },
  'info-page': { inputs: ['passedMerchantId', 'shownMerchantId'] },
  'newsletter-form': { inputs: ['passedMerchantId'] },
  'consumer-page': { inputs: ['pageId', 'merchantId'] },
} as const satisfies Record<string, ElementInterface>;

/** Marks an element whose content is on its way, see `reservePlaces()`. */
export const IS_LOADING = 'data-ov-loading';
/** The value of `IS_LOADING` while a sketch of the content shows. */
export const IS_SKETCHED = 'sketched';

export type ElementKey = keyof typeof ELEMENT_INTERFACES;

/** `merchantId` -> `merchant-id`; underscores stay. */
export function attributeName(input: string): string {
  return input.replace(/[A-Z]/g, '-$&').toLowerCase();
}

/** `product.page` -> `ov-elements.product.page`. Escape the dots in a selector: `CSS.escape(elementName(key))`. */
export function elementName(key: ElementKey): string {
  return `ov-elements.${key}`;
}
