/** Ten digits as people in North America write them, but for parentheses. For a field's `pattern`. */
export const PHONE_PATTERN = String.raw`1?[\-. ]?\d{3}[\-. ]?\d{3}[\-. ]?\d{4}`;
