/**
 * What shows before Angular is there, each drawn by a small file of its own: its name under "scripts/" on the widget host,
 * and its source. DEVELOPERS.md tells how they work.
 */
export const SKETCHES = {
  product_sketch: 'src/elements/product/element/sketch_product.ts',
  shelves_sketch: 'src/elements/catalog/sketch_shelves.ts',
  cart_sketch: 'src/elements/cart/sketch_cart.ts',
  product_page_sketch: 'src/elements/product/page/sketch_product_page.ts',
  store_front_sketch: 'src/modules/store_front/sketch_store_front.ts',
  clubs_sketch: 'src/modules/wine_club/sketch_clubs.ts',
} as const;

export type SketchName = keyof typeof SKETCHES;
