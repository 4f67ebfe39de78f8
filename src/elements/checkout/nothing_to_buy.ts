/** What was to be bought is not there, in contrast to what could not be loaded. */
export class NothingToBuy extends Error {}
