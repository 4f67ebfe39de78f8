import { keptPlaces } from '../platform/runtime/kept_places';
import { type Step } from '../common/widget/widget_contracts';

const currentPage = () => window.location.pathname + window.location.search;

/**
 * Calls back when the shopper goes back or forward to another address, with what that entry holds. A link to a place of the
 * same page raises the same event and is left out. The screen stands where it was left, see `keptPlaces`.
 *
 * Returns what to call after each entry that the caller adds itself: the browser doesn't tell of those.
 */
export function onHistoryStep(follow: (state: unknown) => void, signal?: AbortSignal): () => void {
  keptPlaces();
  let page = currentPage();
  const noteEntry = () => void (page = currentPage());
  const listen = ({ state }: PopStateEvent) => {
    const isSamePage = page === currentPage();
    noteEntry();
    if (isSamePage && !state) return;
    follow(state);
    keptPlaces().comeBack();
  };
  window.addEventListener('popstate', listen, { signal });
  return noteEntry;
}

/** A frame that is as long as its screen doesn't scroll by itself: the page around it does. */
export function followStep(step: Step | undefined, frame: Element | null | undefined): void {
  if (step === 'back') keptPlaces().comeBackHere();
  else if (step === 'on' && frame && frame.getBoundingClientRect().top < 0) frame.scrollIntoView();
}
