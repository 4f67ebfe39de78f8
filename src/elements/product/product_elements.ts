/**
 * What a page may place of this folder, in one file on purpose: pieces that can be loaded apart are also fetched
 * apart, and a card would wait for seven files instead of one.
 */
export { ProductElementComponent } from './element/product_element';
export { ProductItemComponent } from './item/product_item';
export { ProductBadgeComponent } from './marks/product_badge';
export { ProductItemRatingComponent } from './marks/product_item_rating';
export { ProductImageComponent } from './picture/product_image';
