import { settings } from '../../settings';
import { windowState } from './window_store';

/**
 * The one foreign page that this window talks to: the page that shows it in a frame.
 *
 * Any site can frame a page of the widget host and post messages to it, and the shopper's cookies would answer.
 * So the embedder's origin is taken once, must be allowed by the settings, and everything that leaves this
 * window is addressed to it.
 */
interface Embedder {
  /** Absent while it is not known; `null` when there is none, or none that may talk to us. */
  origin?: string | null;
  /** This window is its own neighbour: a top-level one, or the main window. */
  isAlone: boolean;
}

const embedder = windowState<Embedder>('embedder', () => {
  const isAlone = !isFramed();
  return { isAlone, origin: isAlone ? null : checkOrigin(readEmbedderOrigin()) };
});

/** The embedder's origin, `null` when nobody around this window may hear from it, `undefined` while it is not known. */
export function embedderOrigin(): string | null | undefined {
  return embedder().origin;
}

/** Whether a message from the parent window, sent by a page of this origin, comes from the embedder. */
export function isEmbedder(origin: string): boolean {
  const known = embedder();
  // The browser vouches for a message's origin, so the first one settles what could not be read from the page.
  if (known.origin === undefined) known.origin = checkOrigin(origin);
  return known.origin === origin;
}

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

export function isAlone(): boolean {
  return embedder().isAlone;
}

function isFramed(): boolean {
  return window.parent !== window;
}

function readEmbedderOrigin(): string | undefined {
  const { ancestorOrigins } = window.location;
  if (ancestorOrigins?.length) return ancestorOrigins[0];
  try {
    return window.parent.location.origin;
  } catch {
    // The parent is of another origin, which only the referrer names.
  }
  const referrer = document.referrer && new URL(document.referrer).origin;
  // After a navigation inside the frame the referrer names this frame's own former page.
  return referrer && referrer !== window.origin ? referrer : undefined;
}

function checkOrigin(origin: string | undefined): string | null | undefined {
  return origin === undefined || isAllowedEmbedder(origin) ? origin : null;
}

export function isAllowedEmbedder(origin: string, allowed: readonly string[] = settings.allowedEmbedders): boolean {
  // Every sandboxed frame calls itself "null", also when this window does.
  return origin !== 'null' && (origin === window.origin || isAmong(allowed, origin));
}

/** Whether a list of the settings names the origin. */
export function isAmong(patterns: readonly string[], origin: string): boolean {
  return patterns.some(pattern => pattern === '*' || toExpression(pattern).test(origin));
}

/** `https://*.shop.example` admits one label, `http://localhost:*` any port. */
function toExpression(pattern: string): RegExp {
  const escaped = pattern.replace(/[.+?^${}()|[\]\\]/g, '\\$&');
  return new RegExp(`^${escaped.replace(/:\*$/, '(:\\d+)?').replaceAll('*', '[^./:]+')}$`, 'i');
}
