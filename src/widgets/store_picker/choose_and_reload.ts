import { nameOfStore } from '../../platform/records/merchant_model';
import { chooseStore, chosenStore } from '../../platform/runtime/chosen_store';
import { leavePage } from '../../platform/runtime/layers';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { addressFor, type ChainStore } from './store_decision';

/** A store that the server would choose, and how it hands over. */
export interface PreferredStore {
  merchant: ChainStore;
  offer_types?: { delivery?: boolean; shipping?: boolean };
}

/** The offer type that the checkout begins with. */
const OFFER_TYPE_KEY = 'lastPurchaseOfferType';
const LAST_SWITCH_KEY = 'ov_lastStoreSwitch';
const SWITCH_AGAIN_MS = 30_000;

/**
 * Makes it the shopper's store and loads the page anew for it: the site's server and all else on the page start from there.
 * Answers false when the page stays, because it is that store's already or the browser keeps no choice.
 */
export function chooseAndReload(store: ChainStore, stores: readonly ChainStore[], preferred?: PreferredStore): boolean {
  const earlier = chosenStore();
  const id = String(store.id);
  const address = addressFor(store, stores, document.URL);
  // Another tab may have chosen another one for the next page.
  chooseStore(id, nameOfStore(store));
  if (earlier === id && address === document.URL) return false;
  if (!earlier && preferred) keepOfferType(preferred);
  if (chosenStore() !== id && address === document.URL) return false;
  const isSamePage = address.split('#')[0] === document.URL.split('#')[0];
  leavePage(() => {
    // Back would lead to the former store's address, and so to that store.
    if (address !== document.URL) window.location.replace(address);
    // Another "#" loads nothing.
    if (isSamePage) window.location.reload();
  });
  return true;
}

function keepOfferType({ offer_types: { delivery, shipping } = {} }: PreferredStore): void {
  if (delivery || !shipping) return;
  void orvaliaWidget().webStorageProvider?.dispatchAction({ action_name: 'store', action_params: { key: OFFER_TYPE_KEY, value: 'shipping' } });
}

/**
 * For a choice that the shopper hasn't made. A site whose server leads from one store's address to another's would have the
 * page load for ever.
 */
export function maySwitchAgain(store: ChainStore): boolean {
  const mark = `${store.id}@${document.URL}`;
  try {
    const [last, time] = JSON.parse(sessionStorage.getItem(LAST_SWITCH_KEY) ?? '[]') as [string?, number?];
    if (last === mark && Date.now() - time! < SWITCH_AGAIN_MS) return false;
    sessionStorage.setItem(LAST_SWITCH_KEY, JSON.stringify([mark, Date.now()]));
  } catch {
    // Without storage the choice itself isn't kept, and the page stays.
  }
  return true;
}
