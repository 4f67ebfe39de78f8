import type { CartLine } from './cart_records';
import type { LineMap } from './line_map';

/** What is different from the server's cart. */
export interface CartChanges {
  /** All lines that the server had are gone. */
  isCleared: boolean;
  /**
   * Lines as they are now, by product key; a quantity of 0 means that the line is gone. An addition was made without
   * knowing how many the server has, and never lowers that.
   */
  lines: [key: string, line: CartLine, isAddition?: boolean][];
}

interface Change {
  line: CartLine;
  number: number;
  isAddition?: boolean;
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
  #isForeignClearing = false;
  #toldUpTo = 0;
  #newest = 0;

  /** The number of the newest change. */
  get newest(): number {
    return this.#newest;
  }

  add([key, line, isAddition]: CartChanges['lines'][number], isForeign = false): void {
    this.#changes.set(key, { line, number: ++this.#newest, isAddition, isForeign });
  }

  /** Undefined for a line without changes. */
  isAddition(key: string): boolean | undefined {
    const change = this.#changes.get(key);
    return change && Boolean(change.isAddition);
  }

  addClearing(isForeign = false): void {
    this.#changes.clear();
    this.#clearedAt = ++this.#newest;
    this.#isForeignClearing = isForeign;
  }

  /** Another tab has changed these lines since, and saves them. A clearing from before would take them out again. */
  giveWayTo({ isCleared, lines }: CartChanges): void {
    this.#clearedAt = 0;
    if (isCleared) this.#changes.clear();
    for (const [key] of lines) this.#changes.delete(key);
  }

  /** The server has every change up to this number. Answers with their lines. */
  confirm(number = this.#newest): CartChanges['lines'] {
    if (this.#clearedAt <= number) this.#clearedAt = 0;
    const confirmed = [...this.#changes].filter(([, change]) => change.number <= number);
    for (const [key] of confirmed) this.#changes.delete(key);
    return linesOf(confirmed);
  }

  all(): CartChanges {
    return { isCleared: this.#clearedAt > 0, lines: linesOf([...this.#changes]) };
  }

  /** The server's quantities are known now, and the lines hold them. */
  settleAdditions(lines: LineMap): void {
    for (const [key, change] of this.#changes) {
      if (change.isAddition) Object.assign(change, { line: lines[key] ?? change.line, isAddition: false });
    }
  }

  /** The changes made in this window that no other tab has heard of. */
  takeUntold(): CartChanges {
    const toldUpTo = this.#toldUpTo;
    this.#toldUpTo = this.#newest;
    const untold = [...this.#changes].filter(([, { isForeign, number }]) => !isForeign && number > toldUpTo);
    return { isCleared: !this.#isForeignClearing && this.#clearedAt > toldUpTo, lines: linesOf(untold) };
  }
}

function linesOf(changes: [string, Change][]): CartChanges['lines'] {
  return changes.map(([key, { line, isAddition }]) => [key, line, isAddition]);
}

export function hasChanges({ isCleared, lines }: CartChanges): boolean {
  return isCleared || lines.length > 0;
}
