import { type Business, isActive } from '../../common/merchants/business';
import { type Id } from '../../platform/records/product_records';
import { sameId } from '../../platform/records/same_id';
import { getQueryStringParam } from '../../platform/runtime/url_utilities';

/** A store of the chain, as its site's configuration has it. */
export interface ChainStore extends Business {
  isSelectedMerchant?: boolean;
}

/**
 * - confirm: the shopper has this store, and the page's address names no other.
 * - choose: the address or the chain leaves no other.
 * - ask: the server may know one; else the shopper has to choose.
 */
export type Decision = { what: 'confirm' | 'choose'; store: ChainStore } | { what: 'ask' };

/** The stores that can be chosen: the current one first, then by name. */
export function sortMerchants(currentId: Id | undefined, stores: readonly ChainStore[]): ChainStore[] {
  for (const store of stores) store.isSelectedMerchant = currentId !== undefined && sameId(store.id, currentId);
  const place = ({ isSelectedMerchant, name = '' }: ChainStore) => ({ isSelectedMerchant, name: name ?? '' });
  return stores.filter(isActive).sort((first, second) => {
    const [one, other] = [place(first), place(second)];
    return Number(other.isSelectedMerchant) - Number(one.isSelectedMerchant) || (one.name < other.name ? -1 : Number(one.name > other.name));
  });
}

/** `stores` as they come from `sortMerchants`. `isOld`: the shopper may have chosen another one since the address asked for this one. */
export function decide(stores: readonly ChainStore[], address: string, isOld: (wanted: Id) => boolean): Decision {
  const current = stores.find(({ isSelectedMerchant }) => isSelectedMerchant);
  const named = getQueryStringParam('merchant-id', address);
  const namesOther = stores.some(store => store !== current && namesOneOf([store], address));
  const wanted = stores.length === 1 ? stores[0] : stores.find(({ id }) => named && sameId(id, named));
  const store = wanted && !isOld(wanted.id!) ? wanted : (current ?? wanted);
  if (!store) return { what: 'ask' };
  return { what: store === current && !namesOther ? 'confirm' : 'choose', store };
}

/** The page's address for the chosen store: its id stands wherever another store's did. */
export function addressFor(chosen: ChainStore, stores: readonly ChainStore[], address: string): string {
  const { origin } = new URL(address);
  return stores.length ? origin + address.slice(origin.length).replace(idsOf(stores), String(chosen.id)) : address;
}

function namesOneOf(stores: readonly ChainStore[], address: string): boolean {
  return address.slice(new URL(address).origin.length).search(idsOf(stores)) >= 0;
}

/** Whole ids only: "101" is neither in "1010" nor a part of the port. */
function idsOf(stores: readonly ChainStore[]): RegExp {
  const ids = stores.map(({ id }) => String(id).replace(/[^\w-]/g, '\\$&'));
  return new RegExp(`(?<![a-z0-9])(?:${ids.join('|')})(?![a-z0-9])`, 'gi');
}
