/** Pages that are built for one user. The first is also met in a misspelt form. */
const RELOAD_PATHS = ['/checkout', '/chekout', 'profile?section=store_credit'];

/** Whether the open page must be loaded anew when somebody signs out. */
export function doesPathRequireReload(address = window.location.href): boolean {
  return RELOAD_PATHS.some(path => address.includes(path));
}

/** The checkout goes on with the shopper who signs in there. A business buyer's checkout is another one. */
export function doesSignInRequireReload(isBusinessUser: boolean, address = window.location.href): boolean {
  return doesPathRequireReload(address) && (isBusinessUser || !address.includes('/checkout'));
}
