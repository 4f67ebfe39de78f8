const IS_KNOWN_ALREADY = /account already exists|has already signed up/;

/** Why the distributor took no new customer, with the site's advice unless the store has an account already. */
export function refusalText(description: string, advice: string | undefined): string {
  return !advice || IS_KNOWN_ALREADY.test(description) ? description : `${description} ${advice}`;
}
