import { Injectable, signal } from '@angular/core';

/** The window's width in pixels, for what decides content. What only looks different is a matter of styles. */
@Injectable({ providedIn: 'root' })
export class Viewport {
  readonly #width = signal(window.innerWidth);
  readonly width = this.#width.asReadonly();

  constructor() {
    // Lives as long as the window.
    window.addEventListener('resize', () => this.#width.set(window.innerWidth));
  }
}
