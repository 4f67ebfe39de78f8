import { DestroyRef, inject, Injectable, signal } from '@angular/core';

const MINUTE_MS = 60_000;

/** The present minute, for what a page shows about "now": a page may stay open for a week. */
@Injectable({ providedIn: 'root' })
export class Minutes {
  readonly #now = signal(new Date());
  readonly now = this.#now.asReadonly();
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    this.#follow();
    // Timers stand still while a device sleeps.
    const wake = () => document.visibilityState === 'visible' && this.#follow();
    document.addEventListener('visibilitychange', wake);
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(this.#timer);
      document.removeEventListener('visibilitychange', wake);
    });
  }

  #follow(): void {
    clearTimeout(this.#timer);
    this.#now.set(new Date());
    this.#timer = setTimeout(() => this.#follow(), MINUTE_MS - (Date.now() % MINUTE_MS));
  }
}
