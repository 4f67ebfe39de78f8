import { windowState } from '../window/window_store';

/** Stands beside what the page's own scripts keep with an entry of the browser's history. Back and a reload bring it again. */
const SEEN_MARK = 'ovStoreSeen';

const answers = windowState('old address', () => ({ of: '', isOld: false }));

/**
 * A page's address may name a store. That decides once: whoever goes back to the address or loads it anew may have chosen another store
 * since, and a choice that can't be stored must not load the page for ever. All who ask on a page get the same answer.
 */
export function isOldAddress(): boolean {
  const [address = ''] = document.URL.split('#');
  const answer = answers();
  if (answer.of !== address) {
    const state = window.history.state as unknown;
    Object.assign(answer, { of: address, isOld: SEEN_MARK in (Object(state) as object) });
    // Some pages keep a text there.
    if (typeof state === 'object') window.history.replaceState({ ...state, [SEEN_MARK]: true }, '');
  }
  return answer.isOld;
}
