import { computed, Injectable, signal } from '@angular/core';

/** The width up to which filters lie over the products instead of beside them. */
const NARROW_UP_TO_PX = 768;

/** The window's width in pixels, for what decides content. What only looks different is a matter of styles. */
@Injectable({ providedIn: 'root' })
export class Viewport {
  readonly #width = signal(window.innerWidth);
  readonly width = this.#width.asReadonly();
  readonly isNarrow = computed(() => this.width() <= NARROW_UP_TO_PX);

  constructor() {
    // Lives as long as the window.
    window.addEventListener('resize', () => this.#width.set(window.innerWidth));
  }
}
