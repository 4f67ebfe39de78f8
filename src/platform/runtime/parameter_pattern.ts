/**
 * Finds a key directly behind "&", "?", "#" or "!", with what must follow it. Each row of these signs is tried once, from its
 * beginning: anybody can write a link with thousands of them.
 */
export function parameterPattern(key: string, rest: string, flags?: string): RegExp {
  return new RegExp(`(?<![&?#!])[&?#!]+${key.replace(/\W/g, '\\$&')}${rest}`, flags);
}

/** A value ends at the next parameter or at the fragment. */
export const VALUE = '=([^&?#]*)';
