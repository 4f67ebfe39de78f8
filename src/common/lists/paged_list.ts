import { computed, signal } from '@angular/core';
import { Refusal } from '../api/refusal';
import { type LoadState } from '../loading/loaded';

export interface Page<Item> {
  /** Some servers write no list where it would be empty. */
  items?: Item[] | undefined;
  /** How many there are on all pages. Where the server doesn't say, a short page is the last. */
  total?: number;
}

/** The server's list, page after page. A page that failed is asked for again; after a restart no older answer counts. */
export class PagedList<Item> {
  readonly items = signal<readonly Item[]>([]);
  readonly total = signal<number | null>(null);
  readonly isLoading = signal(false);
  readonly errorMsg = signal('');
  readonly state = computed<LoadState>(() => (this.isLoading() ? 'loading' : this.errorMsg() ? 'failed' : 'ready'));
  /** Offset of the next page. */
  #skip = 0;
  #newestRequest = 0;

  constructor(
    private readonly limit: number,
    private readonly ask: (skip: number, limit: number) => PromiseLike<Page<Item>>,
  ) {}

  get isComplete(): boolean {
    return this.#skip >= (this.total() ?? Infinity);
  }

  restart(): void {
    this.#newestRequest++;
    this.#skip = 0;
    this.items.set([]);
    this.total.set(null);
    this.isLoading.set(false);
    void this.loadMore();
  }

  /** Asks again for the page that has failed. */
  reload(): void {
    void this.loadMore();
  }

  async loadMore(): Promise<void> {
    if (this.isLoading() || this.isComplete) return;
    const request = ++this.#newestRequest;
    this.isLoading.set(true);
    this.errorMsg.set('');
    try {
      const { items = [], total } = await this.ask(this.#skip, this.limit);
      if (request !== this.#newestRequest) return;
      this.#skip += this.limit;
      this.items.update(loaded => [...loaded, ...items]);
      this.total.set(total ?? (items.length < this.limit ? this.items().length : null));
    } catch (reason) {
      if (request !== this.#newestRequest) return;
      console.error('A page of the list could not be loaded:', reason);
      this.errorMsg.set(new Refusal(reason).text);
    }
    this.isLoading.set(false);
  }
}
