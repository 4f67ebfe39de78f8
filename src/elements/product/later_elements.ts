/**
 * What a product's page draws after everything that decides a purchase, and what a page may place of it. Most of it shows
 * merchants' markup, whose sanitiser is larger than all of these.
 */
export { ProductAvailabilityNotificationComponent } from './availability/product_availability_notification';
export { OfferTypeOffersContainerComponent } from './offers/offer_type_offers_container';
export { ProductBadgesComponent } from './options/product_badges';
export { OtherStoresProductAvailabilityComponent } from './other_stores/other_stores_product_availability';
export { StockComponentsComponent } from './pack/stock_components';
export { ProductBadgeIconsComponent } from './page/product_badge_icons';
export { ProductDescriptionComponent } from './page/product_description';
export { ProductPageDetailsComponent } from './page/product_page_details';
export { ProductPriceRulesComponent } from './price_rules/product_price_rules';
