/** The one way to wait between two tries of the same thing. Orders and payments have a patience of their own. */
import { windowState } from '../window/window_store';

interface BusyServer {
  /** The moment until which the server has asked to be left alone. */
  until: number;
  /** Set where other windows have their calls made. */
  tellOthers?: (until: number) => void;
}

export const busyServer = windowState<BusyServer>('busy server', () => ({ until: 0 }));

/** A date that is far off is a mistake. */
const LONGEST_ASKED_MS = 3_600_000;

/** Takes the header `Retry-After`, seconds or a date. A browser shows it only if the server exposes it. */
export function heedRetryAfter(header: string | null | undefined): void {
  if (!header) return;
  const asked = /^\s*\d+\s*$/.test(header) ? Date.now() + Number(header) * 1000 : Date.parse(header);
  const until = Math.min(asked, Date.now() + LONGEST_ASKED_MS);
  const server = busyServer();
  if (!(until > server.until)) return;
  server.until = until;
  server.tellOthers?.(until);
}

const GROWTH = 3;

/** Grows with each failure in a row, and differs: a server that comes back must not meet all shoppers in the same moment. */
export function pauseAfter(failures: number, { firstMs = 1000, longestMs = 30_000 } = {}): number {
  const asked = Math.max(0, busyServer().until - Date.now());
  return asked + Math.min(firstMs * GROWTH ** (failures - 1), longestMs) * (0.75 + Math.random() / 2);
}

export const wait = (pauseMs: number) => new Promise<void>(resolve => setTimeout(resolve, pauseMs));
