/**
 * What decides a purchase: the page of a product as far as it is drawn at once, and the pieces of it that a page may place
 * by themselves. One file, because each further entry would cut the code that they share with the cards into more files.
 */
export { ProductCartActionsComponent } from './cart_actions/product_cart_actions';
export { ProductQuantityComponent } from './cart_actions/product_quantity';
export { ProductModifiersSelectorComponent } from './modifiers/product_modifiers_selector';
export { ProductSelectorsContainerComponent } from './modifiers/product_selectors_container';
export { ProductOptionLabelComponent } from './options/product_option_label';
export { ProductOptionsContainerComponent } from './options/product_options_container';
export { ProductPriceDiscountComponent } from './options/product_price_discount';
export { ProductNotFoundComponent } from './page/product_not_found';
export { ProductPageComponent } from './page/product_page';
