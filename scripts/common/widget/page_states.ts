import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { PAGE_STATES } from '../window_page';
import { routeReader } from './route_address';

export interface PageState {
  name: string;
  params: Readonly<Record<string, string>>;
}

/** Tells which screen the page's address names. The widget on the merchant's page writes it, and so do the page's own links. */
@Injectable({ providedIn: 'root' })
export class PageStates {
  private readonly states = Object.entries(inject(PAGE_STATES)).map(([name, address]) => ({ name, read: routeReader(address) }));
  private readonly hash = signal(window.location.hash);
  private readonly followers = new Set<() => void>();

  readonly current = computed<PageState | undefined>(() => {
    for (const { name, read } of this.states) {
      const params = read(this.hash().slice(1));
      if (params) return { name, params };
    }
    return undefined;
  });

  constructor() {
    const listening = new AbortController();
    inject(DestroyRef).onDestroy(() => listening.abort());
    window.addEventListener('hashchange', () => this.follow(), listening);
  }

  /** Shows another screen: "/widget/7/events". The merchant's page keeps the history, so the frame adds nothing to it. */
  goTo(address: string): void {
    window.location.replace(`#${address}`);
  }

  /** Runs after each change of the address. */
  onChange(callback: () => void): void {
    this.followers.add(callback);
  }

  private follow(): void {
    this.hash.set(window.location.hash);
    for (const callback of this.followers) callback();
  }
}
