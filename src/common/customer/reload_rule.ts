import { isMainWindow } from '../../platform/runtime/browser_checks';

/** Pages that are built for one user. The first is also met in a misspelt form. */
const RELOAD_PATHS = ['/checkout', '/chekout', 'profile?section=store_credit'];

/** Whether the open page must be loaded anew when somebody signs out. */
export function doesPathRequireReload(address = window.location.href): boolean {
  return RELOAD_PATHS.some(path => address.includes(path));
}

/**
 * The checkout goes on with the shopper who signs in there. A business buyer's checkout is another one; otherwise he leaves the page
 * on which he has signed in, unless its address names what he has come for, such as an invoice.
 */
export function doesSignInRequireReload(isBusinessUser: boolean, { href, search } = window.location): boolean {
  if (isBusinessUser && isMainWindow() && search) return true;
  return doesPathRequireReload(href) && (isBusinessUser || !href.includes('/checkout'));
}
