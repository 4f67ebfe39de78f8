import { firstContent } from '../platform/runtime/first_content';

/** The component may also have something else to show. */
const PATIENCE_MS = 5000;

/** A page's sketch stays until the component in `place` shows the same; meanwhile that has its width, but can't be seen. */
export function standBehindSketch(place: HTMLElement): void {
  const content = firstContent();
  content.isOver = true;
  const { sketch } = content;
  if (!sketch) return;
  place.style.cssText = 'position: absolute; inset: 0 0 auto; visibility: hidden';
  const show = async () => {
    over.abort();
    observer.disconnect();
    // A press that has begun on the sketch ends there, or the browser would drop it.
    while (place.parentElement?.matches(':active')) await new Promise(resolve => setTimeout(resolve, 10));
    sketch.handOver(() => place.removeAttribute('style'));
    // A shop that is started once more has nothing to take over.
    content.sketch = undefined;
  };
  const over = new AbortController();
  const observer = new MutationObserver(() => place.querySelector(sketch.successor) && void show());
  observer.observe(place, { childList: true, subtree: true });
  window.addEventListener('hashchange', () => void show(), { signal: over.signal });
  const timer = setTimeout(() => void show(), PATIENCE_MS);
  over.signal.addEventListener('abort', () => clearTimeout(timer));
}
