import { decodeIfEncoded } from '../../../platform/runtime/decode_if_encoded';

/** "/store-locator/main-street" is the address of the branch "Main Street". */
const STORE_LOCATOR = '/store-locator';

/** The mark stands beside what a page's own scripts keep with its entry in the browser's history. */
const SWITCHED_MARK = 'ovSwitchedToBranch';

export function unifyBranchName(name: string | undefined): string {
  return (name ?? '').replaceAll(' ', '-').toLowerCase();
}

/** Empty for a path that names no branch. */
export function getStoreLocatorURLBranch(path = location.pathname): string {
  const pieces = path.split(STORE_LOCATOR);
  return pieces.length === 2 ? decodeIfEncoded(pieces[1]!.slice(1).replace(/\/$/, '')) : '';
}

export function storeLocatorPath(name: string | undefined): string {
  return `${STORE_LOCATOR}/${encodeURIComponent(unifyBranchName(name))}`;
}

/** True once per visit of a page and never again after its reload: a choice that cannot be stored must not reload for ever. */
export function maySwitchToBranch(slug: string): boolean {
  const state = (history.state ?? {}) as Record<string, unknown>;
  if (state[SWITCHED_MARK] === slug) return false;
  history.replaceState({ ...state, [SWITCHED_MARK]: slug }, '');
  return true;
}
