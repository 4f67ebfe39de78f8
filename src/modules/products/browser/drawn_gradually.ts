import { computed, effect, signal, type Signal, untracked } from '@angular/core';
import { firstContent } from '../../../platform/runtime/first_content';

/** The number that a slow phone draws before a finger feels it. */
const AT_ONCE = 4;
/** What a sketch has shown must be there when it goes. */
const IN_PLACE_OF_SKETCH = 8;
const EACH_FRAME = 2;

/**
 * The first items of a list, then a few more in each frame until all are there: a whole page of cards takes longer to draw
 * than a frame lasts, and whoever scrolls would feel it.
 */
export function drawnGradually<Item>(items: Signal<readonly Item[]>): Signal<readonly Item[]> {
  const atOnce = firstContent().sketch ? IN_PLACE_OF_SKETCH : AT_ONCE;
  const drawn = signal(0);
  effect(onCleanup => {
    const { length } = items();
    if (length <= atOnce) return drawn.set(length);
    if (untracked(drawn) > length) drawn.set(0);
    let frame = 0;
    const drawMore = () => {
      if (drawn() >= length) return;
      drawn.update(count => Math.min(length, Math.max(atOnce, count + EACH_FRAME)));
      frame = requestAnimationFrame(drawMore);
    };
    untracked(drawMore);
    onCleanup(() => cancelAnimationFrame(frame));
  });
  return computed(() => items().slice(0, Math.max(drawn(), atOnce)));
}
