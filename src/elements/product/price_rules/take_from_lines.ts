export interface LineChange<Line> {
  line: Line;
  /** What the line is to have; with nothing left it goes. */
  left: number;
  /** Saved together with the next change. */
  isSilent: boolean;
}

/**
 * Takes a quantity out of the lines of one option, the first line first. Lines that go do so in silence; the last change
 * is always a loud one, even if it sets a line to what it has, because it saves the silent ones.
 */
export function takeFromLines<Line extends { quantity?: number }>(lines: readonly Line[], quantity: number): LineChange<Line>[] {
  const changes: LineChange<Line>[] = [];
  let open = quantity;
  for (const line of lines) {
    if (open < 0) break;
    const before = Number(line.quantity ?? 0);
    const left = Math.max(0, before - open);
    changes.push({ line, left, isSilent: left === 0 && line !== lines.at(-1) });
    open -= before;
  }
  return changes;
}
