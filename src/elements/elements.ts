import type { Type } from '@angular/core';
import type { ElementKey } from './element_interfaces';

/**
 * The component behind each custom element, loaded when the first such element is shown.
 *
 * To add an element:
 *
 * 1. Write the component in the folder of its feature, with `hostDirectives: [Themed]` for the merchant's colours.
 * 2. Declare exactly the inputs and outputs of its row in `element_interfaces.ts`, none of them required: a page may
 *    connect the element first and feed it later. Attributes arrive as text (`fromJson` reads records), properties as
 *    they are. An input called `style` or `id` gets another name inside and this one as its alias.
 * 3. Add its line here. Pages write `<ov-elements.your-key>`; our own templates use the component itself.
 * 4. Inject `ElementsConfigManager`, `SarvikApiService`, `ElementsActionsService`, `CustomerManager`, `CART_STORE`, ….
 *    Templates and `computed()` follow what they read there: cart, customer and configuration.
 * 5. Does it ask the server for what it shows? With a line in `first_reads.ts` the question leaves before the code is there.
 * 6. Style nothing outside the component. A test provides the services with `provideElementServices()`.
 */
export const ELEMENTS: Record<ElementKey, () => Promise<Type<unknown>>> = {
  'profile-icon': () => import('./account/icon/profile_icon').then(file => file.ProfileIconComponent),
  'profile-page': () => import('./account/profile/profile_page').then(file => file.ProfilePageComponent),
  'login-page': () => import('./account/login/login_page').then(file => file.LoginPageComponent),
  'reset-password-page': () => import('./account/login/reset_password_page').then(file => file.ResetPasswordPageComponent),
  'product-item-lists': () => import('./product_lists/product_item_lists').then(file => file.ProductItemListsComponent),
  'customer-login-status': () => import('../common/customer/login_status/customer_login_status').then(file => file.CustomerLoginStatusComponent),
  product: () => import('./product/product_elements').then(file => file.ProductElementComponent),
  'product.page': () => import('./product/detail_elements').then(file => file.ProductPageComponent),
  'product-item': () => import('./product/product_elements').then(file => file.ProductItemComponent),
  'product.image': () => import('./product/product_elements').then(file => file.ProductImageComponent),
  'product.rating': () => import('./product/product_elements').then(file => file.ProductItemRatingComponent),
  'product.badge': () => import('./product/product_elements').then(file => file.ProductBadgeComponent),
  'product.review-stars': () => import('./product/review_elements').then(file => file.ReviewStarsComponent),
  'customer-reviews-main': () => import('./product/review_elements').then(file => file.CustomerReviewsMainComponent),
  'external-reviews-main': () => import('./product/review_elements').then(file => file.ExternalReviewsMainComponent),
  'product-badges': () => import('./product/later_elements').then(file => file.ProductBadgesComponent),
  'product-options-container': () => import('./product/detail_elements').then(file => file.ProductOptionsContainerComponent),
  'product-option-label': () => import('./product/detail_elements').then(file => file.ProductOptionLabelComponent),
  'product-price-discount': () => import('./product/detail_elements').then(file => file.ProductPriceDiscountComponent),
  'product.description': () => import('./product/later_elements').then(file => file.ProductDescriptionComponent),
  'product.stock-components': () => import('./product/later_elements').then(file => file.StockComponentsComponent),
  'product-badge-icons': () => import('./product/later_elements').then(file => file.ProductBadgeIconsComponent),
  'product-not-found': () => import('./product/detail_elements').then(file => file.ProductNotFoundComponent),
  'product-modifiers-selector': () => import('./product/detail_elements').then(file => file.ProductModifiersSelectorComponent),
  'product-selector-container': () => import('./product/detail_elements').then(file => file.ProductSelectorsContainerComponent),
  'product-cart-actions': () => import('./product/detail_elements').then(file => file.ProductCartActionsComponent),
  'product-quantity': () => import('./product/detail_elements').then(file => file.ProductQuantityComponent),
  'product-price-rules': () => import('./product/later_elements').then(file => file.ProductPriceRulesComponent),
  'offer-type-offers-container': () => import('./product/later_elements').then(file => file.OfferTypeOffersContainerComponent),
  'product-offers-wrapper': () => import('./product/store_choice/product_offers_wrapper').then(file => file.ProductOffersWrapperComponent),
  'product-availability-notification': () => import('./product/later_elements').then(file => file.ProductAvailabilityNotificationComponent),
  'product.share': () => import('../common/ui/share/share').then(file => file.ShareComponent),
  'common-modal': () => import('../common/ui/common_modal/common_modal_wrapper').then(file => file.CommonModalWrapperComponent),
  'time-scheduler': () => import('../common/ui/time_scheduler/time_scheduler').then(file => file.TimeSchedulerComponent),
  'chain-store-picker': () => import('./stores/chain/chain_store_picker').then(file => file.ChainStorePickerComponent),
  'connected-store-map': () => import('./stores/connected/connected_store_map').then(file => file.ConnectedStoreMapComponent),
  checkout: () => import('./checkout/flow/checkout').then(file => file.CheckoutComponent),
  'checkout-confirmation': () => import('./checkout/confirmation/dynamic_confirmation_page').then(file => file.DynamicConfirmationPageComponent),
  'cart-dropdown': () => import('./cart/cart_dropdown').then(file => file.CartDropdownComponent),
  'cart-page': () => import('./cart/cart_page').then(file => file.CartPageComponent),
  'instagram-viewer': () => import('../common/ui/instagram/instagram_viewer').then(file => file.InstagramViewerComponent),
  container: () => import('./catalog/containers/container_elements').then(file => file.ContainerComponent),
  slider: () => import('./catalog/containers/container_elements').then(file => file.SliderWrapperComponent),
  'containers.node.image': () => import('./catalog/containers/container_elements').then(file => file.ImageNodeComponent),
  'containers.node.brand_card': () => import('./catalog/containers/container_elements').then(file => file.BrandCardNodeComponent),
  'containers.node.product': () => import('./catalog/containers/container_elements').then(file => file.ProductNodeComponent),
  'containers.node.text': () => import('./catalog/containers/nodes/text_node').then(file => file.TextNodeComponent),
  'containers.node.event': () => import('./catalog/containers/container_elements').then(file => file.EventNodeComponent),
  'containers.node.node': () => import('./catalog/containers/container_elements').then(file => file.NodeComponent),
  'ov-events': () => import('./events/list/events').then(file => file.EventsComponent),
  'events-container': () => import('./events/list/events_container').then(file => file.EventsContainerComponent),
  'single-event-row': () => import('./events/row/single_event_row').then(file => file.SingleEventRowComponent),
  'popup-manager': () => import('./popups/popup_manager').then(file => file.PopupManagerComponent),
  'newsletter-form': () => import('./popups/newsletter/newsletter_form').then(file => file.NewsletterFormComponent),
  form: () => import('./forms/form').then(file => file.FormComponent),
  'wine-clubs': () => import('./clubs/page/wine_clubs').then(file => file.WineClubsComponent),
  'clubs-list': () => import('./clubs/page/clubs_list').then(file => file.ClubsListComponent),
  'club-container': () => import('./clubs/page/club_container').then(file => file.ClubContainerComponent),
  'corporate-orders': () => import('./corporate_orders/corporate_orders').then(file => file.CorporateOrdersComponent),
  'search-results': () => import('./catalog/search/search_elements').then(file => file.SearchResultsComponent),
  'search-breadcrumbs': () => import('./catalog/search/search_elements').then(file => file.SearchBreadCrumbsComponent),
  'products-filter-container': () => import('./catalog/filters/products_filter_container').then(file => file.ProductsFilterContainerComponent),
  'search-box': () => import('./catalog/search_box/search_box').then(file => file.SearchBoxComponent),
  'store-reviews': () => import('./catalog/store_reviews/store_reviews').then(file => file.StoreReviewsComponent),
  'consumer-page': () => import('./catalog/consumer_page/consumer_page').then(file => file.ConsumerPageComponent),
  'info-page': () => import('./catalog/info_page/info_page').then(file => file.InfoPageComponent),
};
