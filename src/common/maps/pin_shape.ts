/** The outline of every map pin, 29.3 by 38.4 units, and its rim. */
export const PIN = 'M14.65 0C6.6 0 0 6.5 0 14.5c0 10.3 14.65 23.9 14.65 23.9S29.3 24.8 29.3 14.5C29.3 6.5 22.7 0 14.65 0z';
export const PIN_RIM = `${PIN}M14.65 1.9c7 0 12.75 5.7 12.75 12.6 0 7.7-9.7 18.1-12.75 21.2C11.6 32.6 1.9 22.2 1.9 14.5 1.9 7.6 7.65 1.9 14.65 1.9z`;
/** Brings a symbol of 24 by 24 units into its head. */
export const PIN_HEAD = 'translate(6.65 6.3) scale(0.667)';
