import type { CartLine } from './cart_records';

/** What is different from the server's cart. */
export interface CartChanges {
  /** All lines that the server had are gone. */
  isCleared: boolean;
  /** Lines as they are now, by product key; a quantity of 0 means that the line is gone. */
  lines: [key: string, line: CartLine][];
}

interface Change {
  line: CartLine;
  number: number;
  /** Made in another tab, which saves it too. */
  isForeign: boolean;
}

/**
 * The changes of one cart that the server has not confirmed. Answers replace the cart's lines, and these changes
 * are then made again, so that no late answer takes back what the shopper did after it was asked for.
 */
export class UnsavedChanges {
  readonly #changes = new Map<string, Change>();
  #clearedAt = 0;
  #toldUpTo = 0;
  #newest = 0;

  /** The number of the newest change. */
  get newest(): number {
    return this.#newest;
  }

  add(key: string, line: CartLine, isForeign = false): void {
    this.#changes.set(key, { line, number: ++this.#newest, isForeign });
  }

  addClearing(): void {
    this.#changes.clear();
    this.#clearedAt = ++this.#newest;
  }

  /** The server has every change up to this number. */
  confirm(number = this.#newest): void {
    if (this.#clearedAt <= number) this.#clearedAt = 0;
    for (const [key, change] of this.#changes) if (change.number <= number) this.#changes.delete(key);
  }

  all(): CartChanges {
    return { isCleared: this.#clearedAt > 0, lines: [...this.#changes].map(([key, { line }]) => [key, line]) };
  }

  /** Those made in this window, by default all. */
  own(after = 0): CartChanges {
    const changes = [...this.#changes].filter(([, { isForeign, number }]) => !isForeign && number > after);
    return { isCleared: this.#clearedAt > after, lines: changes.map(([key, { line }]) => [key, line]) };
  }

  /** Those made in this window that no other tab has heard of. */
  takeUntold(): CartChanges {
    const untold = this.own(this.#toldUpTo);
    this.#toldUpTo = this.#newest;
    return untold;
  }
}

export function hasChanges({ isCleared, lines }: CartChanges): boolean {
  return isCleared || lines.length > 0;
}
