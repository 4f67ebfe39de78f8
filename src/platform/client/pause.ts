/** The one way to wait between two tries of the same thing. Orders and payments have a patience of their own. */
const GROWTH = 3;

/** Grows with each failure in a row, and differs: a server that comes back must not meet all shoppers in the same moment. */
export function pauseAfter(failures: number, { firstMs = 1000, longestMs = 30_000 } = {}): number {
  return Math.min(firstMs * GROWTH ** (failures - 1), longestMs) * (0.75 + Math.random() / 2);
}

export const wait = (pauseMs: number) => new Promise<void>(resolve => setTimeout(resolve, pauseMs));
