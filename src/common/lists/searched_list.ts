import { signal } from '@angular/core';
import { PagedList, type Page } from './paged_list';

/** A list with a search box. It is asked for once the shopper pauses, so a word costs one request and not one per letter. */
export class SearchedList<Item> extends PagedList<Item> {
  readonly query = signal('');
  #pause: ReturnType<typeof setTimeout> | undefined;

  constructor(
    limit: number,
    private readonly pauseMs: number,
    ask: (skip: number, limit: number, query: string) => PromiseLike<Page<Item>>,
  ) {
    super(limit, (skip, limit) => ask(skip, limit, withoutFrame(this.query())));
  }

  search(text: string): void {
    this.query.set(text);
    this.restartSoon();
  }

  /** Called for whatever else decides which items are in the list. */
  restartSoon(): void {
    clearTimeout(this.#pause);
    this.#pause = setTimeout(() => this.restart(), this.pauseMs);
  }

  stop(): void {
    clearTimeout(this.#pause);
  }
}

/** People paste a number as they find it in a mail: "#700145 ". */
function withoutFrame(text: string): string {
  return text.trim().replace(/^#\s*/, '');
}
