import { computed, effect, signal, type Signal, untracked } from '@angular/core';

/** About a window full, so that a page opens complete. */
const AT_ONCE = 8;
const EACH_FRAME = 2;

/**
 * The first items of a list, then a few more in each frame until all are there: a whole page of cards takes longer to draw
 * than a frame lasts, and whoever scrolls would feel it.
 */
export function drawnGradually<Item>(items: Signal<readonly Item[]>): Signal<readonly Item[]> {
  const drawn = signal(0);
  effect(onCleanup => {
    const { length } = items();
    if (length <= AT_ONCE) return drawn.set(length);
    if (untracked(drawn) > length) drawn.set(0);
    let frame = 0;
    const drawMore = () => {
      if (drawn() >= length) return;
      drawn.update(count => Math.min(length, Math.max(AT_ONCE, count + EACH_FRAME)));
      frame = requestAnimationFrame(drawMore);
    };
    untracked(drawMore);
    onCleanup(() => cancelAnimationFrame(frame));
  });
  return computed(() => items().slice(0, Math.max(drawn(), AT_ONCE)));
}
