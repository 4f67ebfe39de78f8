import { tabNotes } from '../client/page_storage';
import { windowState } from '../window/window_store';
import { keptPlaces } from './kept_places';
import type { Id } from '../records/product_records';

const WANTED = 'ov_storesWanted';

/** What the tab's earlier documents wanted: each name between blanks. */
const before = windowState('stores wanted before', () => tabNotes.read(WANTED) ?? ' ');

/**
 * A page's address may name a store. That decides once: whoever goes back to the page or loads it anew may have chosen another store since.
 * He who loads it anew before it was decided still gets the store.
 */
export function isOldWish(store: Id): boolean {
  const wasWanted = before().includes(` ${store} `);
  const wanted = tabNotes.read(WANTED) ?? ' ';
  if (!wanted.includes(` ${store} `)) tabNotes.keep(WANTED, `${wanted}${store} `);
  return wasWanted && keptPlaces().isReturn;
}
