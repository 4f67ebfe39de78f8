/** What the site keeps of a shopper's cart in the browser. */
export const CART_COPY = 'ov_cartCopy';
export const UNSAVED_CART = 'ov_unsavedCart';
