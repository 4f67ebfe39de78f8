/** How many days ahead a shopper may ask for, beyond the times that a store offers. */
export const FUTURE_DAYS = { earliest: 7, latest: 90 };
