/** The address that the shopper chose last, in the browser's storage: on one line, and as a record. Page modules read it too. */
export const LAST_LOCATION = 'lastKnownLocation';
export const LAST_LOCATION_RECORD = 'lastKnownLocationObj';
