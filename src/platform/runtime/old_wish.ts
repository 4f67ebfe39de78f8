import { tabNotes } from '../client/page_storage';
import type { Id } from '../records/product_records';
import { keptPlaces } from './kept_places';

/** The stores that pages of this tab have asked for, each between blanks. */
const ASKED_FOR = 'ov_storesAskedFor';

/**
 * A page's address may name a store, which decides once: whoever goes back to the page or loads it anew may have chosen another one since.
 * Ask as soon as the store can be chosen: he who loads the page anew before that still gets it.
 */
export function isOldWish(store: Id): boolean {
  // From the first question on, it has to see each step back.
  const { isReturn } = keptPlaces();
  const known = tabNotes.read(ASKED_FOR) ?? ' ';
  const isKnown = known.includes(` ${store} `);
  if (!isKnown) tabNotes.keep(ASKED_FOR, `${known}${store} `);
  return isKnown && isReturn;
}
