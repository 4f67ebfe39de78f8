import { Revision } from '../records/revision';
import { windowState } from '../window/window_store';

/**
 * Orders of a cart that this window looks for, whatever store they were placed at. The server empties a cart before a slow bank has
 * answered: until the order is found, or known to be lost, nobody reads that his cart is empty, see `CartStore`.
 */
class OrderSearches {
  readonly revision = new Revision();
  #count = 0;

  areThere(): boolean {
    return this.#count > 0;
  }

  async follow<Result>(search: Promise<Result>): Promise<Result> {
    this.#change(1);
    try {
      return await search;
    } finally {
      this.#change(-1);
    }
  }

  #change(difference: number): void {
    this.#count += difference;
    this.revision.bump();
  }
}

export const orderSearches = windowState('searches for orders', () => new OrderSearches());
