import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { isMainWindow } from '../../platform/runtime/browser_checks';
import { keptPlaces } from '../../platform/runtime/kept_places';
import { PAGE_STATES, windowPage } from '../window_page';
import { routeReader } from './route_address';
import { type Step } from './widget_contracts';

export interface PageState {
  name: string;
  params: Readonly<Record<string, string>>;
}

/** Tells which screen the page's address names. The widget on the merchant's page writes it, and so do the page's own links. */
@Injectable({ providedIn: 'root', useFactory: () => windowPage().statesInMerchantsPage?.() ?? new PageStates() })
export class PageStates {
  private readonly states = Object.entries(inject(PAGE_STATES)).map(([name, address]) => ({ name, read: routeReader(address) }));
  /** "/widget/7/events" */
  protected readonly address = signal(this.readAddress());
  private readonly followers = new Set<() => void>();
  private chosen?: { readonly address: string; readonly step?: Step | undefined };
  /** How the shopper has come to the screen on show. */
  step?: Step | undefined;

  readonly current = computed<PageState | undefined>(() => {
    for (const { name, read } of this.states) {
      const params = read(this.address());
      if (params) return { name, params };
    }
    return undefined;
  });

  constructor() {
    const listening = new AbortController();
    inject(DestroyRef).onDestroy(() => listening.abort());
    this.listen(listening.signal);
  }

  protected readAddress(): string {
    return window.location.hash.slice(1);
  }

  protected listen(signal: AbortSignal): void {
    keptPlaces();
    const follow = () => {
      const address = this.readAddress();
      const chosen = this.chosen?.address === address ? this.chosen : undefined;
      this.chosen = undefined;
      this.step = chosen?.step;
      this.show(address);
      if (this.step === 'on') window.scrollTo({ top: 0, behavior: 'instant' });
      // Whatever the page hasn't chosen itself is the shopper's way back, also where the page around the frame leads it.
      else if (this.step === 'back' || !chosen) keptPlaces().comeBack();
    };
    window.addEventListener('hashchange', follow, { signal });
  }

  /** Shows another screen: "/widget/7/events". The merchant's page keeps the history, so the frame adds nothing to it. */
  goTo(address: string, step?: Step): void {
    this.chosen = { address, step };
    if (isMainWindow()) window.location.hash = address;
    else window.location.replace(`#${address}`);
  }

  /** The page may stand somewhere else than when it was last shown. */
  readAnew(): void {
    // An address behind the "#" tells of its changes.
  }

  /** Runs after each change of the address. */
  onChange(callback: () => void): void {
    this.followers.add(callback);
  }

  protected show(address: string): void {
    this.address.set(address);
    for (const callback of this.followers) callback();
  }
}
