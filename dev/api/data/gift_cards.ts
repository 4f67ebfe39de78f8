/** A fixed card, a discounted one and one whose amount the shopper chooses. */
export const GIFT_CARDS = [
  { id: 401, type: 'fixed_price', price: 50, credit: 50, min_price: 0, max_price: 0, description: '<p>Good in every store and online.</p>' },
  { id: 402, type: 'fixed_price', price: 90, credit: 100, min_price: 0, max_price: 0, description: '<p>Pay $90, give $100.</p>' },
  { id: 403, type: 'price_range', price: null, credit: null, min_price: 10, max_price: 500, description: '<p>Choose any amount.</p>' },
];

/** Codes that a shopper can redeem once, with their worth in cents. Each card that is sold brings another. */
export const GIFT_CODES = [
  ['VINE-2500', 2500],
  ['VINE-5000', 5000],
] as const;
