import { decodeIfEncoded } from '../../../platform/runtime/decode_if_encoded';

/** "/store-locator/main-street" is the address of the branch "Main Street". */
const STORE_LOCATOR = '/store-locator';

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
