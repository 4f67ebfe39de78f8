/** What a page may place of this folder; in one file, because a product's page shows them together. */
export { ProductBadgesComponent } from './product_badges';
export { ProductOptionLabelComponent } from './product_option_label';
export { ProductOptionsContainerComponent } from './product_options_container';
export { ProductPriceDiscountComponent } from './product_price_discount';
