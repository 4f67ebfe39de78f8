/**
 * What a page may place of options and reviews. One file, because a product's page shows them together, and because each
 * further entry would cut the code that they share with the cards into more files. The badges stand apart: their markup
 * needs a sanitiser that is larger than all of these.
 */
export { ProductCartActionsComponent } from './cart_actions/product_cart_actions';
export { ProductModifiersSelectorComponent } from './modifiers/product_modifiers_selector';
export { ProductSelectorsContainerComponent } from './modifiers/product_selectors_container';
export { ProductOptionLabelComponent } from './options/product_option_label';
export { ProductOptionsContainerComponent } from './options/product_options_container';
export { ProductPriceDiscountComponent } from './options/product_price_discount';
export { CustomerReviewsMainComponent } from './reviews/customer_reviews_main';
export { ExternalReviewsMainComponent } from './reviews/external_reviews_main';
export { ReviewStarsComponent } from './reviews/review_stars';
