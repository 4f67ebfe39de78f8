import { windowState } from '../window/window_store';

/**
 * The one foreign page that this window talks to: the page that shows it in a frame.
 *
 * Any site can frame a page of the widget host and post messages to it, and the shopper's cookies would answer.
 * So the embedder's origin is taken once, must be allowed by the settings, and everything that leaves this
 * window is addressed to it. `find_embedder.ts` does that in the pages of the widget host; any other window has none.
 */
export interface Embedder {
  /** Absent while it is not known; `null` when there is none, or none that may talk to us. */
  origin?: string | null;
  /** This window is its own neighbour: a top-level one, or the main window. */
  isAlone: boolean;
  /** The page around may show this window and nothing more, see `known_site.ts`. */
  isStranger?: boolean;
  /** The calls that it answers itself, see `callIfKnown()`. */
  calls?: string[] | undefined;
}

export const embedder = windowState<Embedder>('embedder', () => ({ isAlone: !isFramed(), origin: null }));

/**
 * Makes this window the main window of the platform, the one that runs the embed script. It owns the frames and
 * takes part in no conversation of a page around it, so it works the same when somebody shows it in a frame.
 */
export function becomeMainWindow(): void {
  Object.assign(embedder(), { isAlone: true, origin: null });
}

/** A main window that is itself shown in a frame. */
export function isFramedMainWindow(): boolean {
  return embedder().isAlone && isFramed();
}

export function isFramed(): boolean {
  return window.parent !== window;
}
