import { tabNotes } from '../client/page_storage';
import type { Id } from '../records/product_records';
import { sameId } from '../records/same_id';
import { keptPlaces } from './kept_places';

/** The stores that pages of this tab wanted and the shopper then had, each between blanks. */
const GRANTED = 'ov_storesGranted';

/**
 * A page's address may name a store. That decides once: whoever goes back to the page or loads it anew may have chosen another store since.
 * He who loads it anew before he has the store still gets it.
 */
export function isOldWish(store: Id, current: Id | undefined): boolean {
  const isReturn = keptPlaces().isReturn;
  const granted = tabNotes.read(GRANTED) ?? ' ';
  const isGranted = granted.includes(` ${store} `);
  if (!isGranted && sameId(store, current)) tabNotes.keep(GRANTED, `${granted}${store} `);
  return isGranted && isReturn;
}
