const currentPage = () => window.location.pathname + window.location.search;

/**
 * Calls back when the shopper goes back or forward to another address, with what that entry holds. A link to a place of the
 * same page raises the same event and is left out.
 *
 * Returns what to call after each entry that the caller adds itself: the browser doesn't tell of those.
 */
export function onHistoryStep(follow: (state: unknown) => void, signal?: AbortSignal): () => void {
  let page = currentPage();
  const noteEntry = () => void (page = currentPage());
  const listen = ({ state }: PopStateEvent) => {
    const isSamePage = page === currentPage();
    noteEntry();
    if (!isSamePage || state) follow(state);
  };
  window.addEventListener('popstate', listen, { signal });
  return noteEntry;
}
