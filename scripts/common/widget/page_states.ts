import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { PAGE_STATES } from '../window_page';

export interface PageState {
  name: string;
  params: Readonly<Record<string, string>>;
}

/** Tells which screen the page's address names. The widget on the merchant's page writes it, and so do the page's own links. */
@Injectable({ providedIn: 'root' })
export class PageStates {
  private readonly states = Object.entries(inject(PAGE_STATES)).map(([name, address]) => ({ name, read: addressReader(address) }));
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

/** Answers the parameters of an address that fits the pattern. */
function addressReader(pattern: string): (address: string) => Record<string, string> | undefined {
  const [path = '', query = ''] = pattern.split('?');
  const names = query.split('&').filter(Boolean);
  const expression = new RegExp(`^${path.replace(/:(\w+)/g, '(?<$1>[^/?]+)')}/?(?:\\?|$)`);

  return address => {
    const match = expression.exec(address);
    if (!match) return undefined;
    const params = Object.entries(match.groups ?? {});
    for (const name of names) {
      // Content brings bare JSON, in which "&" may stand: a value ends where the next known name begins.
      const value = new RegExp(`[?&]${name}=(.*?)(?=&(?:${names.join('|')})=|$)`, 's').exec(address)?.[1];
      if (value !== undefined) params.push([name, value]);
    }
    return Object.fromEntries(params.map(([name, value]) => [name, decode(value)]));
  };
}

/** A "%" that encodes nothing stays: older pages write their texts as they are. */
function decode(text: string): string {
  return text.replace(/(?:%[\da-f]{2})+/gi, encoded => {
    try {
      return decodeURIComponent(encoded);
    } catch {
      return encoded;
    }
  });
}
