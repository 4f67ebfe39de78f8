/** What was to be bought is not there, in contrast to what could not be loaded. */
export class NothingToBuy extends Error {}

export const NOT_FOR_SALES_REPS = 'Checkout is currently not allowed for sales representatives';
