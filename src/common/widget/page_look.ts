/**
 * A framed page has no ground of its own and stands for a part of the merchant's page: what that chooses for text and bottles
 * counts in it, too, unless the merchant's configuration names something else.
 *
 * The widget writes it into the frame's name, so that the page wears it from its first line on, and tells of changes with
 * `setTextColor`: a line each for the colour of the text, its font, and the ground behind bottles. Pages that were opened
 * before a release give the first line alone.
 */
export const PRODUCT_GROUND = '--ov-product-ground';

/** Anybody may show the page in a frame: what is no colour and no font counts as not given. */
export function wearLook(look: string): void {
  // For the page when it loads anew.
  window.name = look;
  const [color = '', font = '', ground = ''] = look.split('\n');
  const { style } = document.documentElement;
  const wear = (property: string, value: string, isKnown: boolean) => style.setProperty(property, isKnown ? value : '');
  wear('--ov-page-text', color, CSS.supports('color', color));
  // The page's style sheet puts the font at the head of a list.
  wear('--ov-page-font', font, CSS.supports('font-family', `${font}, serif`));
  wear(PRODUCT_GROUND, ground, CSS.supports('color', ground));
}
